// Reports purchases and finished tutorials to the advertising partners.
#pragma once
#include <string>

namespace AttributionAnalyzer {

void TrackTutorialCompleteEvent();
// An empty event is the usual purchase, an empty currency is yen.
void TrackPurchaseEvent(const std::string& event, double amount, const std::string& transactionId,
                        const std::string& currency = "");

}  // namespace AttributionAnalyzer
