#include "game/services/DownloadFrequency.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"

using State = eDownloadFrequencyState;

void DownloadFrequency::Request(eDownloadFrequencyState next) {
    mDownloader.AttemptDownload();
    mState = next;
    mTimeSinceDownloadRequested = 0;
}

void DownloadFrequency::Update() {
    mTimeSinceDownloadRequested += engine::host().clock.frameSeconds();
    switch (mState) {
    case State::InitialDownloadNotYetDue:
        if (mTimeSinceDownloadRequested >= mInitialRequestSeconds) mState = State::InitialDownloadMakeRequest;
        return;
    case State::SubsequentDownloadNotYetDue:
        if (mTimeSinceDownloadRequested >= mSubsequentRequestSeconds) mState = State::SubsequentDownloadMakeRequest;
        return;
    case State::InitialDownloadMakeRequest: return Request(State::InitialDownloadNotYetDue);
    case State::SubsequentDownloadMakeRequest: return Request(State::SubsequentDownloadNotYetDue);
    case State::InitialDownloadFailed: mState = State::InitialDownloadNotYetDue; return;
    case State::InitialDownloadSucceeded:
    case State::SubsequentDownloadFailed:
    case State::SubsequentDownloadSucceeded: mState = State::SubsequentDownloadNotYetDue; return;
    }
    engine::logError("DownloadFrequency in unexpected state! FIX ME!!!");
    mState = State::SubsequentDownloadFailed;
}

void DownloadFrequency::ReportState(const char* operation) const {
    engine::logError("DownloadFrequency object is in an unexpected state (" + std::string(engine::nameOf(mState)) + ") for " + operation + "()");
}

void DownloadFrequency::OnDownloadSuccess() {
    if (mState == State::SubsequentDownloadNotYetDue) return;
    if (mState != State::InitialDownloadNotYetDue) ReportState("OnDownloadSuccess");
    mState = State::SubsequentDownloadNotYetDue;
}

void DownloadFrequency::OnDownloadFailure() {
    if (mState == State::InitialDownloadNotYetDue || mState == State::SubsequentDownloadNotYetDue) return;
    ReportState("OnDownloadFailure");
    mState = State::InitialDownloadMakeRequest;
}
