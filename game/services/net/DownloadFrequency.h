// Decides when to download something: immediately, then at short intervals until a download has worked, then at long intervals.
#pragma once
#include "engine/core/Type.h"

struct iDownloaderInterface {
    virtual ~iDownloaderInterface() = default;
    virtual void AttemptDownload() = 0;        // must report the result to DownloadFrequency
};

ENUM(eDownloadFrequencyState, InitialDownloadNotYetDue, InitialDownloadMakeRequest, InitialDownloadFailed, InitialDownloadSucceeded,
    SubsequentDownloadNotYetDue, SubsequentDownloadMakeRequest, SubsequentDownloadFailed, SubsequentDownloadSucceeded)

class DownloadFrequency {
public:
    DownloadFrequency(iDownloaderInterface& downloader, float initialRequestSeconds, float subsequentRequestSeconds)
        : mDownloader(downloader), mInitialRequestSeconds(initialRequestSeconds), mSubsequentRequestSeconds(subsequentRequestSeconds) {}

    void Update();                             // call this in each frame while there is a network
    void OnDownloadSuccess();
    void OnDownloadFailure();
    void SetState(eDownloadFrequencyState state) { mState = state; }
    eDownloadFrequencyState State() const { return mState; }

    // Update() calls one of these functions, depending on the state.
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
