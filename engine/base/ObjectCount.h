#pragma once

// All that derive from Object: the same before and after something that leaves nothing behind.
unsigned countLivingObjects();
