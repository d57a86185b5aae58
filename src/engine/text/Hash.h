#pragma once
#include <string>
#include <string_view>

// Digests, signatures and the texts they travel in. Bytes are strings too.
namespace engine {

std::string Md5(std::string_view bytes);                            // 32 lower-case hexadecimal digits
std::string MD5File(const std::string& path);                       // "" when it cannot be read
std::string HmacSha1(std::string_view text, std::string_view key);  // 20 bytes

std::string ToBase64(std::string_view bytes);
std::string FromBase64(std::string_view text);  // "" when it is none

// Each byte that is no letter, digit or one of "-_.~" as "%" and two upper-case digits.
std::string PercentEncoded(std::string_view text);

// Whether the owner of the public key signed exactly these bytes (Ed25519; both given in Base64).
bool IsSigned(std::string_view bytes, std::string_view signature, std::string_view publicKey);

// Bytes that nobody can guess, apart from the game's own chance.
std::string SecretBytes(int count);

}  // namespace engine
