#pragma once
#include <string>

// MD5 digests as 32 lower-case hexadecimal characters. They show a damaged file, not a forged one.
std::string md5(const std::string& bytes);
// found through the search paths; empty: there is none. On any thread
std::string MD5File(const std::string& file);
std::string hmac_md5(const std::string& key, const std::string& message); // as in RFC 2104
