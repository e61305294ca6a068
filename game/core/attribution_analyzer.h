// Reports to the advertising partners what the players that they brought do.
#pragma once
#include <string>

namespace AttributionAnalyzer {

void TrackTutorialCompleteEvent();
// Without an event or a currency: the common purchase, in yen.
void TrackPurchaseEvent(const std::string& event, double amount, const std::string& transactionId,
                        const std::string& currency = "");

}  // namespace AttributionAnalyzer
