#include "game/shop/store_receipt.h"

#include "engine/base/crypto.h"

static std::string SignatureOf(const StoreReceipt& receipt, const std::string& secret) {
  return ToHex(HmacSha256(secret, receipt.TransactionId + "\n" + receipt.ProductId));
}

std::string SignReceipt(StoreReceipt receipt, const std::string& secret) {
  receipt.Signature = SignatureOf(receipt, secret);
  return ToJson(receipt);
}

std::optional<StoreReceipt> ReadReceipt(const std::string& text, const std::string& secret) {
  auto receipt = FromJson<StoreReceipt>(text);
  const bool isGenuine = receipt && !secret.empty() && !receipt->TransactionId.empty() &&
                         receipt->Signature == SignatureOf(*receipt, secret);
  return isGenuine ? receipt : std::nullopt;
}
