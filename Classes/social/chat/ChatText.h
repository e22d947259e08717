#pragma once

#include <string>
#include <string_view>
#include <vector>

// What other players have written: any bytes, of any length.

constexpr int kLongestChatLine = 100;  // characters that can be typed

// A line is full at this width; an ASCII character counts 1, any other 1.75.
std::vector<std::string> splitByWidth(std::string_view text, float width);

// A voice message is "file##(语音)words##seconds". Without these fields it is plain text.
struct Speech {
    bool isVoice = false;
    std::string words, seconds;
};
Speech readSpeech(const std::string& context, bool sentAsVoice);
