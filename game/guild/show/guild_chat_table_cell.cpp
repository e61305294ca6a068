#include "game/guild/show/guild_chat_table_cell.h"

#include "game/core/server_timer.h"
#include "game/guild/chat_lines.h"
#include "game/guild/guild_manager.h"
#include "game/master/picture_addresses.h"

namespace {

// As in the layouts: letters in a line, and the heights of a line, of the space around the text, and of other rows.
constexpr float Letters = 26, Line = 26, AroundWords = 56, Notice = 40, Relief = 130;

// "20:41"; before today "01/31 20:41".
std::string SentDate(const GuildChatModel& chat) {
  const auto sent = ParseDate(chat.PostDate, GuildChatModel::DateFormat);
  if (!sent) return "";
  const bool isToday = DayOf(*sent) == DayOf(App::Get<ServerTimer>().GetServerTimeNow());
  return FormatDate(*sent, isToday ? "HH:mm" : "MM/dd HH:mm");
}

void ShowFace(Image& icon, const CharacterCardModel* card) {
  icon.Show(card != nullptr);
  if (card) icon.Load(GetCharacterIconAddress(card->CharacterAppearanceId, card->Rarity));
}

}  // namespace

std::string GuildChatTableCell::LayoutOf(const GuildChatModel& chat) {
  if (chat.IsSystemType()) return "GuildChatNotice";
  if (chat.IsReliefType()) return chat.IsMyPost() ? "GuildChatOwnRelief" : "GuildChatRelief";
  return chat.IsMyPost() ? "GuildChatOwnWords" : "GuildChatWords";
}

float GuildChatTableCell::HeightOf(const GuildChatModel& chat) {
  if (chat.IsSystemType()) return Notice;
  if (chat.IsReliefType()) return Relief;
  return AroundWords + Line * float(CountLines(chat.Prefix() + chat.Value, Letters));
}

void GuildChatTableCell::Setup(const GuildChatModel& chat) {
  const GuildPlayer player = App::Get<GuildManager>().PlayerOf(chat.UserCd);
  ShowFace(icon, player.UserCharacter ? &player.UserCharacter->CharacterCardMaster() : nullptr);
  if (chat.IsReliefType()) return ShowRelief(chat);
  nameText.Set(chat.UserName());
  sentDateText.Set(SentDate(chat));
  if (chat.IsSystemType()) return messageText.Set(chat.Message());
  const std::string prefix = chat.Prefix(), message = BreakLines(chat.Message(), Letters);
  messageText.Set(Markup("<size=80%><color=#8a7d92>{0}</color></size>{1}", prefix, message.substr(prefix.size())));
}

void GuildChatTableCell::ShowRelief(const GuildChatModel& chat) {
  nameText.Set(chat.UserName() + "の救援");
  sentDateText.Set(chat.ReliefTime());
  const auto relief = chat.Relief();
  reliefCharacterNameText.Set(Format("{0}:{1}", relief ? relief->CharacterName() : "", chat.Sequence));
  reliefMissionNameText.Set(relief ? relief->StoryName() : "");
  ShowFace(reliefCharacterIcon, relief ? relief->Card() : nullptr);
  const bool hasHelped = chat.AlreadyRelief(), isOpen = chat.IsCalling();
  reliefedImage.Show(hasHelped);
  reliefButton.Show(!hasHelped);
  reliefButton.Enable(isOpen);
  calls.Show(isOpen);
  isOver.Show(!isOpen);
}
