#include "game/character/character_manager.h"

#include "engine/base/format.h"
#include "game/card/user_character_model.h"
#include "game/core/record_changes.h"
#include "game/net/api_client.h"
#include "game/player/user_manager.h"

namespace {

constexpr ErrorRow CharacterErrors[] = {
    {Status::NotFoundCharacter, "エラー", "予期せぬエラーが発生しました。"},
    {Status::SameFavoriteCharacter, "同カード選択", "現在お気に入りに設定中のカードを選択しています。"},
    {Status::LimitBreakPanelNotFinished, "データ不整合", "一つ前のパネルをクリアしてから挑戦してください。"},
    {Status::LimitBreakPanelNotRight, "パネル選択エラー",
     "現在選択するKALTOR突破パネルは間違ってます。\nKALTOR突破可能なパネルを選択してください。"},
    {Status::LimitBreakPanelNotExisted, "エラー", "予期せぬエラーが発生しました。\n 再起動をしてお試しください。"},
    {Status::NotEnoughGoldToFortify, "マーカ不足", "スキル強化するためのマーカが足りません。"},
    {Status::BaseAlreadySkillMaxedOut, "スキルレベルMAX", "スキルレベルがすでに最大値まで上がってます。"},
    {Status::DifferentSeriesAppearance, "キャラクタ選択エラー",
     "同じシリーズ（キャラクター名及び二つ名が同一）のカードでのみ強化することが可能です。"},
    {Status::MaxedOutSkillFortifyCharacter, "カード選択エラー", "一度に強化できるカードは最大10枚までです。"},
    {Status::NotEnoughSKillFortifyItem, "スキル強化アイテムエラー", "スキル強化アイテムが足りません。"},
};

constexpr Call<UserResponse> ChangeFavorite{"character", "changeFavoriteCharacter", CharacterErrors};
constexpr Call<UserResponse> ChangeProtect{"character", "changeProtect", CharacterErrors, NoMerge};
constexpr Call<UserResponse> LimitBreakComplete{"character", "limitBreakComplete", CharacterErrors};
constexpr Call<UserSkillFortifyModel> FortifyByCharacter{"character", "skillFortifyByCharacter", CharacterErrors};
constexpr Call<UserSkillFortifyModel> FortifyByItem{"character", "skillFortifyByItem", CharacterErrors};
constexpr Call<UserResponse> GetUserData{"character", "getUserData"}, Sell{"character", "sell", CharacterErrors};

}  // namespace

Task<> CharacterManager::LoadUserData(Caller by) { co_await SendNeeded(GetUserData.From(by)); }

Task<bool> CharacterManager::LoadUserDataOnDemand() { co_return bool(co_await Send(GetUserData)); }

Task<> CharacterManager::Refresh() { co_await Send(GetUserData.From(Caller::Game)); }

Task<bool> CharacterManager::ChangeFavoriteCharacterBy(std::string characterCd) {
  co_return bool(co_await Send(ChangeFavorite, {{"favoriteCharacterCd", characterCd}}));
}

// The answer does not contain the card, so its lock changes here.
Task<bool> CharacterManager::ChangeCharacterProtected(std::string characterCd) {
  const auto answer = co_await Send(ChangeProtect, {{"characterCd", characterCd}});
  if (!answer) co_return false;
  if (const auto card = App::Get<UserManager>().GetUser().GetCharacter(characterCd)) {
    card->ToggleProtectStatus();
    RecordChanged();
  }
  co_return true;
}

Task<bool> CharacterManager::LimitBreakPanelCompleted(std::string characterCd, int sheet) {
  co_return bool(co_await Send(LimitBreakComplete, {{"characterCd", characterCd}, {"limit_break_sheet", sheet}}));
}

Task<std::optional<UserSkillFortifyModel>> CharacterManager::SkillFortifiedByCharacter(
    std::string characterCd, std::vector<std::string> materials) {
  const auto answer =
      co_await Send(FortifyByCharacter, {{"baseCharacterCd", characterCd}, {"targetCharacterCds", ToJson(materials)}});
  if (!answer) co_return std::nullopt;
  OnCharacterDeleted.Raise(materials);
  co_return *answer;
}

Task<std::optional<UserSkillFortifyModel>> CharacterManager::SkillFortifiedByItem(std::string characterCd, int itemId,
                                                                                  int count) {
  const auto answer =
      co_await Send(FortifyByItem, {{"baseCharacterCd", characterCd}, {"itemSet", ToJson(ItemSet{itemId, count})}});
  if (!answer) co_return std::nullopt;
  co_return *answer;
}

Task<bool> CharacterManager::RequestCharacterSell(std::vector<std::string> characterCds) {
  if (characterCds.empty()) co_return true;
  const auto answer = co_await Send(Sell, {{"characterCds", Join(characterCds, ",")}});
  if (!answer) co_return false;
  OnCharacterDeleted.Raise(characterCds);
  co_return true;
}

std::string CompleteMessage(const UserSkillFortifyModel& result) {
  const std::string text = Format("スキルレベルがLv{0}アップしました。", result.IncreasedLevel);
  return result.IsSkillBonusReleased == 1 ? text + "\nスキルボーナスが解放されました。" : text;
}
