#include "engine/base/crypto.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <algorithm>
#include <iterator>
#include <memory>
#include <stdexcept>

namespace {

const unsigned char* Bytes(std::string_view text) { return reinterpret_cast<const unsigned char*>(text.data()); }
unsigned char* Bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }

std::string Hmac(const EVP_MD* hash, std::string_view key, std::string_view text, int rounds = 1) {
  const std::unique_ptr<HMAC_CTX, decltype(&HMAC_CTX_free)> context(HMAC_CTX_new(), HMAC_CTX_free);
  HMAC_Init_ex(context.get(), key.empty() ? "" : key.data(), int(key.size()), hash, nullptr);
  std::string result(text);
  for (; rounds > 0; --rounds) {
    HMAC_Init_ex(context.get(), nullptr, 0, nullptr, nullptr);  // keeps the key: preparing it takes the longest
    HMAC_Update(context.get(), Bytes(result), result.size());
    result.resize(EVP_MAX_MD_SIZE);
    unsigned size = 0;
    HMAC_Final(context.get(), Bytes(result), &size);
    result.resize(size);
  }
  return result;
}

// Encrypts or decrypts. Nothing when OpenSSL refuses.
std::optional<std::string> Run(bool encrypt, std::string_view text, std::string_view key, std::string_view iv,
                               bool pads) {
  if (key.size() != 32 || iv.size() != 16) return std::nullopt;
  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                EVP_CIPHER_CTX_free);
  std::string result(text.size() + 32, '\0');
  int size = 0, last = 0;
  const bool good = EVP_CipherInit_ex(context.get(), EVP_aes_256_cbc(), nullptr, Bytes(key), Bytes(iv), encrypt) &&
                    EVP_CIPHER_CTX_set_padding(context.get(), pads) &&
                    EVP_CipherUpdate(context.get(), Bytes(result), &size, Bytes(text), int(text.size())) &&
                    EVP_CipherFinal_ex(context.get(), Bytes(result) + size, &last);
  if (!good) return std::nullopt;
  result.resize(std::size_t(size + last));
  return result;
}

bool IsPlain(char c) { return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9'); }
bool IsBase64(char c) { return IsPlain(c) || c == '+' || c == '/'; }
bool StaysInUrl(char c) { return IsPlain(c) || c == '-' || c == '.' || c == '_' || c == '~'; }

int HexDigit(char c) {
  return c >= '0' && c <= '9'   ? c - '0'
         : c >= 'A' && c <= 'F' ? c - 'A' + 10
         : c >= 'a' && c <= 'f' ? c - 'a' + 10
                                : -1;
}

}  // namespace

std::string HmacSha1(std::string_view key, std::string_view text) { return Hmac(EVP_sha1(), key, text); }
std::string HmacSha256(std::string_view key, std::string_view text, int rounds) {
  return Hmac(EVP_sha256(), key, text, rounds);
}

std::string ToHex(std::string_view bytes) {
  std::string text;
  for (const unsigned char byte : bytes) {
    text += "0123456789abcdef"[byte >> 4];
    text += "0123456789abcdef"[byte & 15];
  }
  return text;
}

std::string ToBase64(std::string_view bytes) {
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  text.resize(std::size_t(EVP_EncodeBlock(Bytes(text), Bytes(bytes), int(bytes.size()))));
  return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
  std::string digits;
  digits.reserve(text.size());
  std::ranges::copy_if(text, std::back_inserter(digits),
                       [](char c) { return c != ' ' && c != '\t' && c != '\r' && c != '\n'; });
  const std::size_t padding = digits.ends_with("==") ? 2 : digits.ends_with('=') ? 1 : 0;
  const bool good =
      digits.size() % 4 == 0 && std::all_of(digits.begin(), digits.end() - std::ptrdiff_t(padding), IsBase64);
  std::string bytes(digits.size() / 4 * 3, '\0');
  if (!good || EVP_DecodeBlock(Bytes(bytes), Bytes(digits), int(digits.size())) < 0) return std::nullopt;
  bytes.resize(bytes.size() - padding);
  return bytes;
}

std::string AesEncrypt(std::string_view plain, std::string_view key, std::string_view iv, Padding padding) {
  std::string padded(plain);
  if (padding == Padding::Zeros) padded.resize((plain.size() + 15) / 16 * 16, '\0');
  auto cipher = Run(true, padded, key, iv, padding == Padding::Pkcs7);
  if (!cipher) throw std::invalid_argument("the key must have 32 bytes and the initial vector 16");
  return std::move(*cipher);
}

std::optional<std::string> AesDecrypt(std::string_view cipher, std::string_view key, std::string_view iv,
                                      Padding padding) {
  return Run(false, cipher, key, iv, padding == Padding::Pkcs7);
}

std::string PercentEncode(std::string_view text) {
  std::string encoded;
  for (const char c : text) {
    if (StaysInUrl(c)) {
      encoded += c;
    } else {
      const auto byte = static_cast<unsigned char>(c);
      encoded += '%';
      encoded += "0123456789ABCDEF"[byte >> 4];
      encoded += "0123456789ABCDEF"[byte & 15];
    }
  }
  return encoded;
}

std::string PercentDecode(std::string_view text) {
  std::string decoded;
  for (std::size_t i = 0; i < text.size(); ++i) {
    const int high = text[i] == '%' && i + 2 < text.size() ? HexDigit(text[i + 1]) : -1;
    const int low = high >= 0 ? HexDigit(text[i + 2]) : -1;
    if (low >= 0) {
      decoded += char(high * 16 + low);
      i += 2;
    } else {
      decoded += text[i] == '+' ? ' ' : text[i];
    }
  }
  return decoded;
}
