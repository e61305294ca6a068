#include "game/character/show/limit_break_detail_popup.h"

#include "game/card/limit_break_rules.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/guild/guild_manager.h"
#include "game/guild/show/guild_request_confirm_popup.h"
#include "game/icons/limit_break_lamps.h"
#include "game/master/picture_addresses.h"
#include "game/master/quest_rows.h"
#include "game/quest/quest_looks.h"

void LimitBreakDetailPopup::Created() {
  challengeButton.OnClick([this] { Reply(true); });
}

void LimitBreakDetailPopup::Fill(UserCharacterPtr target, int sheet, int panel, bool isForMate) {
  const LimitBreakModel* row = target->GetLimitBreak(sheet, panel);
  const EnemyModel* enemy = row ? EnemyOf(*row) : nullptr;
  if (!enemy) return challengeButton.Enable(false);
  stage.Load("encounter/shrine");
  doll.Load(enemy->CardAppearanceId);
  doll.Mirrored = true;
  name.Set(enemy->CardName);
  level.Set(Format("Lv.{0}", enemy->EnemyLevel));
  words.Set(DescriptionMap.OrFirst(enemy->DescriptionId).Description);
  attribute.Load(AttributeAddress(enemy->Attribute));
  const auto grade = QuestEnums::Difficulty(row->QuestDifficulty);
  difficulty.Set(DifficultyText(grade));
  difficulty.Back(DifficultyTag(grade));
  card.SetCharacter(target, false);
  conditions.SetConditions(QuestEpisodeMap.OrFirst(row->QuestEpId));
  _target = target, _panel = row, _isForMate = isForMate;
  guildRequestButton.Show(!isForMate && App::Get<GuildManager>().IsJoinedGuild());
  guildRequestButton.OnClick([this, target, sheet, panel] { return AskGuild(target, sheet, panel); });
}

// Guild members may win against this opponent while the popup is open.
void LimitBreakDetailPopup::ShowRecord() {
  if (!_panel) return;
  const auto [won, needed] = _target->DefineTargetLimitBreakStatus(*_panel);
  const bool isFinished = _target->IsTargetEnemyFinishedForLimitBreak(_panel->LimitBreakSheet, _panel->EnemyPanelNum);
  ShowLamps(lamps, won, needed);
  wins.Set(Format("勝利 {0} / {1}", std::min(won, needed), needed));
  rest.Set(isFinished ? "この相手にはもう勝ちました。"
                      : Format("あと{0}回勝つと、シートに灯りがともります。", needed - won));
  challengeButton.Enable(!isFinished);
  _canAsk = !_isForMate && !isFinished && _panel->GuildClear == 1;
  ShowRequest();
}

void LimitBreakDetailPopup::ShowRequest() {
  const std::string since = guildRequestButton.IsShown() ? App::Get<GuildManager>().PendingRequest() : "";
  warning.Show(!since.empty());
  warning.Set(Format("リクエスト中({0})", since));
  guildRequestButton.Enable(_canAsk && since.empty());
}

Task<> LimitBreakDetailPopup::AskGuild(UserCharacterPtr target, int sheet, int panel) {
  if (!co_await Open<GuildRequestConfirmPopup>(target, sheet, panel)) co_return;
  if (!co_await Busy(App::Get<GuildManager>().RequestGuildOffer(target->ObjectCd, sheet, panel))) co_return;
  ShowRequest();
  co_await Tell("同盟リクエスト", "KALTOR突破クエストを同盟メンバーに\nリクエストしました。", "OK");
}
