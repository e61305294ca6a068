// The store's receipt for a payment. The game server checks its signature.
#pragma once
#include <optional>
#include <string>

#include "engine/base/record.h"

struct StoreReceipt {
  RECORD((std::string, TransactionId, "TransactionID"), (std::string, ProductId, "ProductID"),
         (std::string, Signature, "Signature"))
};

std::string SignReceipt(StoreReceipt receipt, const std::string& secret);
// Null when the signature is wrong.
std::optional<StoreReceipt> ReadReceipt(const std::string& text, const std::string& secret);
