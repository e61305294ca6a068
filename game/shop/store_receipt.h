// What the store gives for a payment. The game server believes only what the store has signed.
#pragma once
#include <optional>
#include <string>

#include "engine/base/record.h"

struct StoreReceipt {
  RECORD((std::string, TransactionId, "TransactionID"), (std::string, ProductId, "ProductID"),
         (std::string, Signature, "Signature"))
};

std::string SignReceipt(StoreReceipt receipt, const std::string& secret);
// Nothing when the store has not signed it.
std::optional<StoreReceipt> ReadReceipt(const std::string& text, const std::string& secret);
