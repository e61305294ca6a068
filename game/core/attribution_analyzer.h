// Tells whoever advertises the game what became of the players they brought.
#pragma once
#include <string>

namespace AttributionAnalyzer {

void TrackTutorialCompleteEvent();
// Without an event or a currency: the common purchase, in yen.
void TrackPurchaseEvent(const std::string& event, double amount, const std::string& transactionId,
                        const std::string& currency = "");

}  // namespace AttributionAnalyzer
