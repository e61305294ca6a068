// Ciphers, signatures and encodings, over byte strings.
#pragma once
#include <optional>
#include <string>
#include <string_view>

std::string HmacSha1(std::string_view key, std::string_view text);
std::string HmacSha256(std::string_view key, std::string_view text);
std::string ToHex(std::string_view bytes);

std::string ToBase64(std::string_view bytes);
// Blanks and line ends do not count. Nothing when the text is no Base64.
std::optional<std::string> FromBase64(std::string_view text);

// AES-256 in CBC mode. Decrypting gives nothing when key, length or padding are wrong.
enum class Padding { Pkcs7, Zeros };  // zeros stay at the end of what was decrypted
std::string AesEncrypt(std::string_view plain, std::string_view key, std::string_view iv,
                       Padding padding = Padding::Pkcs7);
std::optional<std::string> AesDecrypt(std::string_view cipher, std::string_view key, std::string_view iv,
                                      Padding padding = Padding::Pkcs7);

// All but letters, digits, "-", ".", "_" and "~" as %XX.
std::string PercentEncode(std::string_view text);
std::string PercentDecode(std::string_view text);  // also "+" as a blank, as forms have it
// "name=value&name=value"
template <class Fields>
std::string EncodeForm(const Fields& fields) {
  std::string text;
  for (const auto& [name, value] : fields)
    text += (text.empty() ? "" : "&") + PercentEncode(name) + "=" + PercentEncode(value);
  return text;
}
