#pragma once

#include <cstddef>

class UpdateServer;

// What a first start downloads: so many bytes, which take so long.
void offerNews(UpdateServer& updates, std::size_t size = 3 << 20, float seconds = 1.5f);
