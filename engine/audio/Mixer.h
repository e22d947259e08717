#pragma once

#include <memory>

#include "engine/audio/Audio.h"

// The device's loudspeakers; null, with the reason in the log, when there are none.
std::unique_ptr<Audio::Output> openMixer();
