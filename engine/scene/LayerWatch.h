#pragma once

#include "engine/base/Method.h"

class Layer;

// Called with (layer, true) when one has come onto the stage, and with (layer, false) before it leaves.
extern Method<const Layer*, bool> layerWatch;
