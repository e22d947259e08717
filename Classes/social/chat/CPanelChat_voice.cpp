// The button that is held to speak, and its tips.
#include <utility>

#include "Classes/core/MusicManager.h"
#include "Classes/net/cmd/Chat.h"
#include "Classes/social/chat/CPanelChat.h"
#include "Classes/ui/tipS.h"

namespace {

constexpr Tags kTips{1000}, kTooShortTip{1000, 1001}, kRecordingTip{1000, 1002}, kCancelTip{1000, 1003};
constexpr Tags kInput{3000, 3001}, kSwitch{3000, 3002}, kSpeak{3000, 3008};
constexpr float kShortestSeconds = 1, kLongestSeconds = 59;
constexpr int kBars = 7, kBarMilliseconds = 200;

void sayIfTooShort(float seconds) {
    if (seconds < kShortestSeconds) tipS::create("录制时间过短");
}

}  // namespace

void CPanelChat::buildVoiceControls() {
    using enum ControlEvent;
    ui()[kSwitch].onTap(method(this, &CPanelChat::onChangeSendTypeClick));
    if (auto* button = ui()[kSpeak].as<Control>())
        button->bind(TouchDown | UpInside | UpOutside | Cancel | DragEnter | DragExit,
                     method(this, &CPanelChat::onSendVoiceMsgClick));
    showVoiceButton(false);
    hideVoiceTip();
}

void CPanelChat::showVoiceButton(bool shown) {
    ui()[kSpeak].show(shown);
    ui()[kInput].show(!shown);
}

void CPanelChat::onChangeSendTypeClick() {
    if (CChatProxy::getInstance()->getCurrentChanel() == CChatProxy::ChatChannel_Private)
        tipS::create("私聊不能语音");
    else
        showVoiceButton(!ui()[kSpeak].isVisible());
}

void CPanelChat::onSendVoiceMsgClick(Node*, ControlEvent event) {
    switch (event) {
        case ControlEvent::TouchDown:
            heldSeconds_ = 0;
            secondsLeft_ = kLongestSeconds;
            schedule(method(this, &CPanelChat::protectCallBack));
            schedule(method(this, &CPanelChat::recordingTimeUpdate));
            showVoiceTip(kRecording);
            MusicManager::getInstance()->setHushed(true);
            break;
        case ControlEvent::DragExit: showVoiceTip(kReleaseToCancel); break;
        case ControlEvent::DragEnter: showVoiceTip(kRecording); break;
        default:
            onStopRecordListern(heldSeconds_);
            recordFinish(event == ControlEvent::UpInside);
            MusicManager::getInstance()->setHushed(false);
            hideVoiceTip();
    }
}

void CPanelChat::recordFinish(bool accepted) {
    unschedule(method(this, &CPanelChat::recordingTimeUpdate));
    recordingAccepted_ = accepted;
}

void CPanelChat::recordingTimeUpdate(float seconds) {
    secondsLeft_ -= seconds;
    if (voiceTip_ != kRecording) return;
    const int highest = static_cast<int>((kLongestSeconds - secondsLeft_) * 1000 / kBarMilliseconds) % kBars;
    for (int bar = 0; bar < kBars; ++bar) ui()[kRecordingTip][bar + 1].show(bar <= highest);
}

void CPanelChat::showVoiceTip(VoiceTip tip) {
    voiceTip_ = tip;
    ui()[kTips].show(tip != kNoTip);
    ui()[kRecordingTip].show(tip == kRecording);
    ui()[kCancelTip].show(tip == kReleaseToCancel);
    ui()[kTooShortTip].show(tip == kTooShort);
}

void CPanelChat::onStopRecordListern(float seconds) {
    unschedule(method(this, &CPanelChat::protectCallBack));
    sayIfTooShort(seconds);
}

void CPanelChat::onFinishSpeechListern(bool recognised, const std::string& file, const std::string& wordsOrError) {
    if (!recognised) {
        tipS::create(wordsOrError == "语音识别不出. code=3301" ? wordsOrError : "语音无法识别");
        return;
    }
    logLine("语音翻译成功(voiceTime=%f,翻译:%s)", heldSeconds_, wordsOrError);
    if (recordingAccepted_)
        send(format("%s##(语音)%s##%d", file, wordsOrError, static_cast<int>(heldSeconds_)), chat::kSpoken);
}
