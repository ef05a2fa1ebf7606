#include "game/services/net/DownloadFrequency.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/core/Log.h"

using State = eDownloadFrequencyState;

void DownloadFrequency::Request(eDownloadFrequencyState next) {
    mDownloader.AttemptDownload();
    mState = next;
    mTimeSinceDownloadRequested = 0;
}

void DownloadFrequency::OnInitialDownloadNotYetDue() {
    if (mTimeSinceDownloadRequested >= mInitialRequestSeconds) mState = State::InitialDownloadMakeRequest;
}

void DownloadFrequency::OnSubsequentDownloadNotYetDue() {
    if (mTimeSinceDownloadRequested >= mSubsequentRequestSeconds) mState = State::SubsequentDownloadMakeRequest;
}

void DownloadFrequency::Update() {
    mTimeSinceDownloadRequested += engine::host().clock.frameSeconds();
    switch (mState) {
    case State::InitialDownloadNotYetDue: return OnInitialDownloadNotYetDue();
    case State::InitialDownloadMakeRequest: return OnInitialDownloadMakeRequest();
    case State::InitialDownloadFailed: return OnInitialDownloadFailed();
    case State::InitialDownloadSucceeded: return OnInitialDownloadSucceeded();
    case State::SubsequentDownloadNotYetDue: return OnSubsequentDownloadNotYetDue();
    case State::SubsequentDownloadMakeRequest: return OnSubsequentDownloadMakeRequest();
    case State::SubsequentDownloadFailed: return OnSubsequentDownloadFailed();
    case State::SubsequentDownloadSucceeded: return OnSubsequentDownloadSucceeded();
    }
    engine::logError("DownloadFrequency in unexpected state! FIX ME!!!");
    mState = State::SubsequentDownloadFailed;
}

void DownloadFrequency::ReportState(const char* operation) const {
    engine::logError(
        "DownloadFrequency object is in an unexpected state (" + std::string(engine::nameOf(mState)) + ") for " + operation + "()");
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
