// Inquiries to the game's support: their kinds, the checks of the input, and the text of the mail.
#pragma once
#include <optional>
#include <string>
#include <vector>

enum class InquiryType : int { DataTransfer, NormalInquiry, BugFound, Purchase, Report, Request };
inline constexpr int InquiryTypeCount = 6, MaxDetailInput = 800;

struct InquiryKind {
  const char *Title, *SubjectPrefix;
  bool HasCategory, HasTime;
};
const InquiryKind& KindOf(InquiryType type);
std::vector<std::string> CategoriesOf(InquiryType type);

// The player and the device, for the mail.
struct UserBasicContext {
  InquiryType Type;
  std::string UserId, PlayerName, OsType, DeviceType, OsVersion, AppVersion;
};
UserBasicContext CreateInquiryContext(InquiryType type);

struct UserInquiryContext {
  std::string MailAddress, Category, TimeDrop, Detail;
};

// Return an error message, or null when the input is valid.
std::optional<std::string> ValidateMailAddress(const std::string& address);
std::optional<std::string> ValidateTwoEmailAddresses(const std::string& address, const std::string& again);
std::optional<std::string> ValidateDetailText(const std::string& text);

std::string SupportMailDomain();
std::string DefineSubject(const UserBasicContext& context);
std::string DefineText(const UserBasicContext& context, const UserInquiryContext& inquiry);
