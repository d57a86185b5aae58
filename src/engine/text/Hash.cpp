/*
 * Computes digests, Base64, percent codes and signature checks, with OpenSSL for MD5 and HMAC and
 * libsodium for Base64 and Ed25519. MD5 runs through a context that StartMd5 makes, the callers
 * feed and Finish ends, so a text and a file of the same bytes give the same digits. IsSigned
 * builds on FromBase64, whose empty result for bad input then fails the length checks.
 */
#include "engine/text/Hash.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <sodium.h>

#include <fstream>
#include <memory>

#include "engine/text/Numbers.h"

namespace engine {

static const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }

using Digest = std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)>;

static Digest StartMd5()
{
    Digest digest(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    EVP_DigestInit_ex(digest.get(), EVP_md5(), nullptr);
    return digest;
}

// Ends the context, so no more bytes can be added afterwards.
static std::string Finish(const Digest& digest)
{
    unsigned char result[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_DigestFinal_ex(digest.get(), result, &size);
    return PrintHex({reinterpret_cast<char*>(result), size});
}

std::string Md5(std::string_view bytes)
{
    const Digest digest = StartMd5();
    EVP_DigestUpdate(digest.get(), bytes.data(), bytes.size());
    return Finish(digest);
}

std::string MD5File(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    if (!file) return "";

    const Digest digest = StartMd5();
    char part[1 << 16];
    // The last read comes up short and fails, yet gcount still tells what it got: 70000 bytes come
    // as 65536 and then 4464.
    while (file.read(part, sizeof part) || file.gcount() > 0)
        EVP_DigestUpdate(digest.get(), part, size_t(file.gcount()));
    // Reaching the end also sets the fail bit, so only bad() tells a read error.
    return file.bad() ? "" : Finish(digest);
}

std::string HmacSha1(std::string_view text, std::string_view key)
{
    std::string result(20, '\0');
    HMAC(EVP_sha1(), key.data(), int(key.size()), Bytes(text), text.size(),
         reinterpret_cast<unsigned char*>(result.data()), nullptr);
    return result;
}

std::string ToBase64(std::string_view bytes)
{
    std::string text(sodium_base64_encoded_len(bytes.size(), sodium_base64_VARIANT_ORIGINAL), '\0');
    sodium_bin2base64(text.data(), text.size(), Bytes(bytes), bytes.size(), sodium_base64_VARIANT_ORIGINAL);
    text.pop_back();  // its end mark
    return text;
}

std::string FromBase64(std::string_view text)
{
    // Four characters hold at most three bytes, so the text's own length is room enough.
    std::string bytes(text.size(), '\0');
    size_t size = 0;
    // Spaces and line breaks are skipped; with no end pointer given, anything left over behind the
    // Base64 counts as a failure.
    const int failed = sodium_base642bin(reinterpret_cast<unsigned char*>(bytes.data()), bytes.size(), text.data(),
                                         text.size(), " \r\n", &size, nullptr, sodium_base64_VARIANT_ORIGINAL);
    bytes.resize(failed ? 0 : size);
    return bytes;
}

std::string PercentEncoded(std::string_view text)
{
    std::string encoded;
    // Unsigned, since a negative char would spoil the comparisons, the shift and the index.
    for (const unsigned char byte : text) {
        const bool b_plain = (byte >= '0' && byte <= '9') || (byte >= 'A' && byte <= 'Z') ||
                             (byte >= 'a' && byte <= 'z') ||
                             std::string_view("-_.~").find(char(byte)) != std::string_view::npos;
        if (b_plain) {
            encoded += char(byte);
        } else {
            encoded += '%';
            encoded += "0123456789ABCDEF"[byte >> 4];
            encoded += "0123456789ABCDEF"[byte & 15];
        }
    }
    return encoded;
}

bool IsSigned(std::string_view bytes, std::string_view signature, std::string_view publicKey)
{
    const std::string mark = FromBase64(signature), key = FromBase64(publicKey);
    // The check below reads fixed lengths from both pointers, so input of another size must stop
    // here.
    if (mark.size() != crypto_sign_BYTES || key.size() != crypto_sign_PUBLICKEYBYTES) return false;
    return crypto_sign_verify_detached(Bytes(mark), Bytes(bytes), bytes.size(), Bytes(key)) == 0;
}

std::string SecretBytes(int count)
{
    std::string bytes(size_t(count), '\0');
    if (sodium_init() >= 0) randombytes_buf(bytes.data(), bytes.size());
    return bytes;
}

}  // namespace engine
