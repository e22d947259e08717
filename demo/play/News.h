#pragma once

#include <cstddef>

class UpdateServer;

// What a first start downloads: 3 MB, slowly enough to be seen.
void offerNews(UpdateServer& updates, std::size_t bytesPerSecond);
