#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

// The cipher and the checksum of packet bodies. Key and constants are settings ("cipher.key", "cipher.c1", "cipher.c2")
// and must be those of the servers.

// Whether the body of this command travels enciphered now. Asked anew for every packet, in both directions.
bool isEnciphered(unsigned cmd);

// In place. Deciphering is the same operation.
void encrypt_msg(char* body, std::size_t length);
void decrypt_msg(char* body, std::size_t length);

// Taken over the bytes as they travel.
uint32_t fold_binary(const char* bytes, std::size_t length);
uint32_t fold_uint_pair(uint32_t sum, uint32_t byte);
