// When to download something: at once, then soon again until it has worked, then at long intervals.
#pragma once
#include "engine/core/Type.h"

struct iDownloaderInterface {
    virtual ~iDownloaderInterface() = default;
    virtual void AttemptDownload() = 0;        // and tell its outcome
};

ENUM(eDownloadFrequencyState, InitialDownloadNotYetDue, InitialDownloadMakeRequest, InitialDownloadFailed, InitialDownloadSucceeded,
    SubsequentDownloadNotYetDue, SubsequentDownloadMakeRequest, SubsequentDownloadFailed, SubsequentDownloadSucceeded)

class DownloadFrequency {
public:
    DownloadFrequency(iDownloaderInterface& downloader, float initialRequestSeconds, float subsequentRequestSeconds)
        : mDownloader(downloader), mInitialRequestSeconds(initialRequestSeconds), mSubsequentRequestSeconds(subsequentRequestSeconds) {}

    void Update();                             // each frame in which the network is there
    void OnDownloadSuccess();
    void OnDownloadFailure();
    void SetState(eDownloadFrequencyState state) { mState = state; }
    eDownloadFrequencyState State() const { return mState; }

    // What Update does in each state.
    void OnInitialDownloadNotYetDue();
    void OnInitialDownloadMakeRequest() { Request(eDownloadFrequencyState::InitialDownloadNotYetDue); }
    void OnInitialDownloadFailed() { mState = eDownloadFrequencyState::InitialDownloadNotYetDue; }
    void OnInitialDownloadSucceeded() { mState = eDownloadFrequencyState::SubsequentDownloadNotYetDue; }
    void OnSubsequentDownloadNotYetDue();
    void OnSubsequentDownloadMakeRequest() { Request(eDownloadFrequencyState::SubsequentDownloadNotYetDue); }
    void OnSubsequentDownloadFailed() { mState = eDownloadFrequencyState::SubsequentDownloadNotYetDue; }
    void OnSubsequentDownloadSucceeded() { mState = eDownloadFrequencyState::SubsequentDownloadNotYetDue; }

private:
    void Request(eDownloadFrequencyState next);
    void ReportState(const char* operation) const;

    eDownloadFrequencyState mState = eDownloadFrequencyState::InitialDownloadMakeRequest;
    float mTimeSinceDownloadRequested = 0;
    iDownloaderInterface& mDownloader;
    const float mInitialRequestSeconds, mSubsequentRequestSeconds;
};
