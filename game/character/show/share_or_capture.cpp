#include "game/character/show/share_or_capture.h"

#include "engine/device/device.h"
#include "engine/draw/canvas.h"
#include "game/core/collections.h"
#include "game/gui/dialogs.h"
#include "game/gui/popup_samples.h"
#include "game/master/card_rows.h"
#include "game/master/picture_addresses.h"
#include "game/player/library_collection_manager.h"

namespace {

constexpr Point CardSize{600, 800}, SceneSize{1200, 900};
constexpr const char* Album = "星影譚ゲーム";
constexpr const char* ShareText = "一緒に星影奇譚　KALTORバトル魂をプレイしよう";

// Drawn anew at its full size, without anything that lies over it on the screen.
std::optional<std::filesystem::path> Save(const std::string& address, Point size, const std::string& name) {
  Canvas canvas(int(size.X), int(size.Y));
  App::Current().Options().Source->Draw(address, canvas, size);
  const auto file = App::Get<Gallery>().PlaceFor(Album, name + ".png");
  return file && canvas.WritePng(*file) ? file : std::nullopt;
}

}  // namespace

void ShareOrCapture::Fill(std::string address, Point size, std::string name) {
  picture.Set("size", size.X > size.Y ? "560 420" : "330 440");
  picture.Load(address);
  const auto keep = [address, size, name](bool isShared) {
    const auto file = Save(address, size, name);
    if (!file) return Tell("保存失敗", "画像を保存できませんでした。");
    if (isShared) App::Get<Gallery>().Share(ShareText, *file);
    return Tell("保存終了", Format("画像を保存しました\n{0}{1}", file->string(),
                                   isShared ? "\n\nいっしょに送る文をコピーしました" : ""));
  };
  captureButton.OnClick([keep] { return keep(false); });
  captureButton.ClickSe = SeType::RECORD;
  shareButton.OnClick([keep] { return keep(true); });
}

Task<> ShowToShare(int characterCardId) {
  const auto& library = App::Get<LibraryCollectionManager>().Library;
  const CharacterCardModel* card = CharacterCardMap.Find(characterCardId);
  if (!card || !FindBy(library.LibraryCharacters, &UserLibraryCharacter::CharacterCardId, characterCardId)) {
    co_return co_await Tell("カードエラー", "未取得のカードのため\n詳細は確認できません。");
  }
  const auto& look = CharacterSeriesAppearanceMap.OrFirst(card->CharacterAppearanceId);
  co_await Open<ShareOrCapture>(GetCharacterCardAddress(card->CharacterAppearanceId, card->Rarity), CardSize,
                                Format("[{0}]{1}", look.NickName, look.CardName));
}

Task<> ShowSceneToShare(int secretCardId) {
  const auto& library = App::Get<LibraryCollectionManager>().Library;
  const SecretCardModel* card = SecretCardMap.Find(secretCardId);
  if (!card || !FindBy(library.LibrarySecretCards, &UserLibrarySecretCard::SecretCardId, secretCardId)) {
    co_return co_await Tell("シーンカードエラー", "未取得のカードのため\n詳細は確認できません。");
  }
  co_await Open<ShareOrCapture>(card->IllustratorAsset, SceneSize, card->Name);
}

extern constexpr PopupSamples ShareOrCaptureSamples = {
    {"ShareOrCapture",
     [](PopupManager& by) {
       by.Run(ShowToShare(App::Get<LibraryCollectionManager>().Library.LibraryCharacters.front().CharacterCardId));
     },
     true}};
