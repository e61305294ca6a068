// Ciphers, signatures and encodings of byte strings.
#pragma once
#include <optional>
#include <string>
#include <string_view>

std::string HmacSha1(std::string_view key, std::string_view text);
// With `rounds`, hashes the hash again and again, which makes passwords slow to guess.
std::string HmacSha256(std::string_view key, std::string_view text, int rounds = 1);
std::string ToHex(std::string_view bytes);

std::string ToBase64(std::string_view bytes);
// Ignores spaces and line breaks. Nothing when the text is not Base64.
std::optional<std::string> FromBase64(std::string_view text);

// AES-256 in CBC mode. Decrypting gives nothing when the key, the length or the padding is wrong.
enum class Padding { Pkcs7, Zeros };  // Zeros: they are not removed when decrypting
std::string AesEncrypt(std::string_view plain, std::string_view key, std::string_view iv,
                       Padding padding = Padding::Pkcs7);
std::optional<std::string> AesDecrypt(std::string_view cipher, std::string_view key, std::string_view iv,
                                      Padding padding = Padding::Pkcs7);

// Encodes all but letters, digits, "-", ".", "_" and "~" as %XX.
std::string PercentEncode(std::string_view text);
std::string PercentDecode(std::string_view text);  // "+" becomes a space, as in forms
// "name=value&name=value"
template <class Fields>
std::string EncodeForm(const Fields& fields) {
  std::string text;
  for (const auto& [name, value] : fields)
    text += (text.empty() ? "" : "&") + PercentEncode(name) + "=" + PercentEncode(value);
  return text;
}
