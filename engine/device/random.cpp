#include "engine/device/random.h"

#include <openssl/rand.h>

#include <stdexcept>

#include "engine/base/crypto.h"
#include "engine/scene/app.h"

int RandomInt(int from, int to) { return App::Get<Random>().Int(from, to); }

std::string RandomBytes(std::size_t count) {
  std::string bytes(count, '\0');
  if (RAND_bytes(reinterpret_cast<unsigned char*>(bytes.data()), int(count)) != 1) {
    throw std::runtime_error("the system gives no random bytes");
  }
  return bytes;
}

std::string RandomUuid() {
  std::string bytes = RandomBytes(16);
  bytes[6] = char((bytes[6] & 0x0F) | 0x40);
  bytes[8] = char((bytes[8] & 0x3F) | 0x80);
  std::string text = ToHex(bytes);
  for (std::size_t at : {20, 16, 12, 8}) text.insert(at, "-");
  return text;
}
