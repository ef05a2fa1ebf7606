#include "engine/screen/FilmReader.h"
#include "engine/core/Handle.h"
#include <memory>
#include <stdexcept>
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

namespace engine {
namespace {

void throwUnless(bool isFine, const char* what) { if (!isFine) throw std::runtime_error(what); }

class Reader final : public FilmReader {
public:
    explicit Reader(const char* file) {
        av_log_set_level(AV_LOG_QUIET);        // this class reports errors itself
        AVFormatContext* opened = nullptr;
        throwUnless(avformat_open_input(&opened, file, nullptr, nullptr) == 0, "can't be opened");
        mFile.reset(opened);
        throwUnless(avformat_find_stream_info(opened, nullptr) >= 0, "isn't a film, or is damaged");
        const AVCodec* codec = nullptr;
        mStream = av_find_best_stream(opened, AVMEDIA_TYPE_VIDEO, -1, -1, &codec, 0);
        throwUnless(mStream >= 0 && codec, "has no pictures, or their format isn't supported");
        mCodec.reset(avcodec_alloc_context3(codec));
        auto& stream = *opened->streams[mStream];
        throwUnless(avcodec_parameters_to_context(mCodec.get(), stream.codecpar) >= 0, "has invalid settings for its pictures");
        auto isSize = [](int size) { return size > 0 && size <= largestPicture; };
        throwUnless(isSize(mCodec->width) && isSize(mCodec->height), "is empty or too large");
        mCodec->thread_count = 0;
        throwUnless(avcodec_open2(mCodec.get(), codec, nullptr) == 0, "has pictures that can't be decoded");
        mSecondsPerTick = av_q2d(stream.time_base);
        mStart = stream.start_time == AV_NOPTS_VALUE ? 0 : stream.start_time;
    }

    bool goTo(double seconds) override {
        while (mNextAt <= seconds) {
            if (mHasNext) takeNext();
            if (!(mHasNext = readNext())) return false;
        }
        return true;
    }

    const Pixels& pixels() const override { return mPixels; }
    int number() const override { return mNumber; }

private:
    bool readNext() {
        for (;;) {
            int result = avcodec_receive_frame(mCodec.get(), mFrame.get());
            if (result == 0) {
                auto stamp = mFrame->best_effort_timestamp;
                mNextAt = stamp == AV_NOPTS_VALUE ? mNextAt + 0.04 : double(stamp - mStart) * mSecondsPerTick;
                return true;
            }
            if (result != AVERROR(EAGAIN)) return false;
            // At the end of the file, an empty packet makes the decoder return the remaining pictures. Damaged packets are skipped.
            bool isRead = av_read_frame(mFile.get(), mPacket.get()) >= 0;
            if (!isRead || mPacket->stream_index == mStream) avcodec_send_packet(mCodec.get(), isRead ? mPacket.get() : nullptr);
            av_packet_unref(mPacket.get());
        }
    }

    void takeNext() {
        int width = mFrame->width, height = mFrame->height;
        if (width <= 0 || height <= 0 || (mPixels.width && (width != mPixels.width || height != mPixels.height))) return;
        mScaler.reset(sws_getCachedContext(mScaler.release(), width, height, AVPixelFormat(mFrame->format), width, height, AV_PIX_FMT_RGBA,
            SWS_BILINEAR, nullptr, nullptr, nullptr));
        if (!mScaler) return;
        mPixels.width = width;
        mPixels.height = height;
        mPixels.bytes.resize(std::size_t(width) * height * 4);
        std::uint8_t* to[] = {mPixels.bytes.data()};
        int row[] = {width * 4};
        sws_scale(mScaler.get(), mFrame->data, mFrame->linesize, 0, height, to, row);
        ++mNumber;
    }

    Handle<AVFormatContext, avformat_close_input> mFile;
    Handle<AVCodecContext, avcodec_free_context> mCodec;
    Handle<AVFrame, av_frame_free> mFrame{av_frame_alloc()};
    Handle<AVPacket, av_packet_free> mPacket{av_packet_alloc()};
    Handle<SwsContext, sws_freeContext> mScaler;
    int mStream = -1;
    std::int64_t mStart = 0;
    double mSecondsPerTick = 0, mNextAt = 0;   // seconds per time unit of the file; time of the next picture in seconds
    bool mHasNext = false;
    int mNumber = 0;
    Pixels mPixels;
};

}
}

engine::FilmReader* openFilm(const char* file) { return new engine::Reader(file); }
