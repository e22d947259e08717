#pragma once

// Ends when all that TextureCache::addAsync was asked for is read, so that it arrives in the next frame. For playing by
// a clock of one's own, where the machine's speed must decide nothing.
void waitForPictureWorker();
