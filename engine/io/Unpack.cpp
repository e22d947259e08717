/*
 * Inflates a whole zlib stream in one call, with a decompressor that each thread allocates at its
 * first use and keeps until it ends.
 */
#include "engine/io/Unpack.h"

#include <libdeflate.h>

#include <memory>

bool unpack(std::span<const uint8_t> packed, std::span<uint8_t> to) {
    using Unpacker = std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)>;
    thread_local const Unpacker unpacker(libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
    // Passing nullptr for the actual size makes libdeflate refuse output shorter than the room,
    // too.
    return unpacker && libdeflate_zlib_decompress(unpacker.get(), packed.data(), packed.size(), to.data(), to.size(),
                                                  nullptr) == LIBDEFLATE_SUCCESS;
}
