#include "game/Localisation/LocalizedLabel.h"
#include "engine/core/Describe.h"
#include "engine/core/Host.h"
#include "engine/screen/Label.h"
#include "game/Localisation/FontManager.h"
#include "game/Localisation/LocalizationManager.h"

// mTextOriginalSize is in this list so that copies of this object get it, too. A copy can't read the size from its Label, which may already
// have the size for a different font.
DESCRIBE(LocalizedLabel, MEMBER(TextID), MEMBER(Names), MEMBER(mIsLocalized), MEMBER(mVariations), MEMBER(mTextOriginalSize),
    OPERATION_WITH(SetText, std::string))

void LocalizedLabel::FindText() {
    mText = object().get<Label>();
    if (mText && mTextOriginalSize == -1) mTextOriginalSize = int(mText->size);
}

void LocalizedLabel::Enabled() {
    ChangeFont();
    FontManager::OnChangeFont.add(this, &LocalizedLabel::ChangeFont);
}

void LocalizedLabel::Disabled() { FontManager::OnChangeFont.remove(this, &LocalizedLabel::ChangeFont); }

void LocalizedLabel::ChangeFont() {
    if (auto fonts = FontManager::Get(); fonts && mText) fonts->ModifyFont(*mText, mTextOriginalSize);
}

void LocalizedLabel::RandomiseText() {
    if (mVariations >= 2) TextID += std::to_string(host().chance.between(1, mVariations + 1));
    mVariations = 0;                           // TextID is complete now; copies of this label mustn't add a number to it
}

void LocalizedLabel::SetText(const std::string& key, const List<std::string>& names) {
    TextID = key;                              // if this is called before Started(), Started() uses this key
    Names = names;
    mVariations = 0;
    auto texts = LocalizationManager::Get();
    if (!texts) return logWarning("LocalizationManager is not been initialised.");
    if (!mIsLocalized) return;
    if (!mText) FindText();
    if (!mText) return logWarning("The label " + object().name + " wasn't initialised yet. So it can't be updated with the text: " + key);
    mText->text = texts->RequestText(key, names);
}
