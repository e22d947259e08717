#pragma once

// Files in the writable folder that grow with play.
void removeVoiceFile();  // recorded voice messages
// Keeps the newest head icon of each user, and none that is older than this.
void removeExpiredHeadIconFile(long maxAgeSeconds);
