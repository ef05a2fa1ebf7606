#include "engine/screen/Film.h"
#include "engine/core/Describe.h"
#include "engine/core/Transform.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Painter.h"
#include <algorithm>
#include <stdexcept>
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswscale/swscale.h>
}

namespace engine {
namespace {
template<class T, auto End> using Handle = std::unique_ptr<T, decltype([](T* t) { End(&t); })>;
void need(bool isFine, const char* what) { if (!isFine) throw std::runtime_error(what); }
}

// The pictures of one film, one after the other.
class Film::Reader {
public:
    explicit Reader(const std::string& file) {
        av_log_set_level(AV_LOG_QUIET);        // what matters is told here
        AVFormatContext* opened = nullptr;
        need(avformat_open_input(&opened, file.c_str(), nullptr, nullptr) == 0, "can't be opened");
        mFile.reset(opened);
        need(avformat_find_stream_info(opened, nullptr) >= 0, "tells nothing about itself");
        const AVCodec* codec = nullptr;
        mStream = av_find_best_stream(opened, AVMEDIA_TYPE_VIDEO, -1, -1, &codec, 0);
        need(mStream >= 0 && codec, "has no pictures that can be read");
        mCodec.reset(avcodec_alloc_context3(codec));
        auto& stream = *opened->streams[mStream];
        need(avcodec_parameters_to_context(mCodec.get(), stream.codecpar) >= 0, "has unknown pictures");
        auto isSize = [](int size) { return size > 0 && size <= largestPicture; };
        need(isSize(mCodec->width) && isSize(mCodec->height), "has an impossible size");
        mCodec->thread_count = 0;
        need(avcodec_open2(mCodec.get(), codec, nullptr) == 0, "has pictures that can't be read");
        mUnit = av_q2d(stream.time_base);
        mStart = stream.start_time == AV_NOPTS_VALUE ? 0 : stream.start_time;
    }

    // Goes on to the picture of that moment; false when the film is over.
    bool goTo(double seconds) {
        while (mNextAt <= seconds) {
            if (mHasNext) takeNext();
            if (!(mHasNext = readNext())) return false;
        }
        return true;
    }

    const gpu::Texture* texture() {
        if (mPixels.bytes.empty()) return nullptr;
        auto& texture = mTexture([&] {
            mIsNew = true;
            return std::make_unique<gpu::Texture>(mPixels.width, mPixels.height);
        });
        if (std::exchange(mIsNew, false)) texture.write(mPixels);
        return &texture;
    }

private:
    bool readNext() {
        for (;;) {
            int result = avcodec_receive_frame(mCodec.get(), mFrame.get());
            if (result == 0) {
                auto stamp = mFrame->best_effort_timestamp;
                mNextAt = stamp == AV_NOPTS_VALUE ? mNextAt + 0.04 : double(stamp - mStart) * mUnit;
                return true;
            }
            if (result != AVERROR(EAGAIN)) return false;
            // At the file's end an empty packet brings out what is left; a damaged one is passed over.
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
        mIsNew = true;
    }

    Handle<AVFormatContext, avformat_close_input> mFile;
    Handle<AVCodecContext, avcodec_free_context> mCodec;
    Handle<AVFrame, av_frame_free> mFrame{av_frame_alloc()};
    Handle<AVPacket, av_packet_free> mPacket{av_packet_alloc()};
    std::unique_ptr<SwsContext, decltype([](SwsContext* s) { sws_freeContext(s); })> mScaler;
    int mStream = -1;
    std::int64_t mStart = 0;
    double mUnit = 0, mNextAt = 0;             // when the next picture is due
    bool mHasNext = false, mIsNew = false;
    Pixels mPixels;
    gpu::Kept<gpu::Texture> mTexture;
};

Film::Film() = default;
Film::~Film() = default;

void Film::Started() { if (playsAtStart) play(); }

void Film::play() {
    mIsPlaying = true;
    mPosition = 0;
    mReader.reset();
    guarded("the film " + film, [&] {
        std::string file;
        for (auto* extension : {".webm", ".mp4"}) if (file.empty()) file = findResource(film, extension);
        need(!file.empty(), "is missing");
        mReader = std::make_unique<Reader>(file);
    });
}

void Film::stop() { mIsPlaying = false; }

void Film::Step(float seconds) {
    if (!mIsPlaying) return;
    bool goesOn = mReader && mReader->goTo(mPosition);
    mPosition += double(seconds);
    if (goesOn) return;
    mIsPlaying = false;
    OnEnd();
}

void Film::draw(Painter& painter) const {
    auto* texture = mReader ? mReader->texture() : nullptr;
    if (texture) painter.picture(*texture, transform().rectangle(), {0, 0}, {1, 1}, colour);
}

DESCRIBE(Film, BASE(Graphic), MEMBER(film), MEMBER(playsAtStart), MEMBER(OnEnd), OPERATION(play), OPERATION(stop))

}
