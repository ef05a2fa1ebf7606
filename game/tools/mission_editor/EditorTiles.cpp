#include "game/tools/mission_editor/EditorTiles.h"
#include "engine/core/Describe.h"
#include "engine/screen/Button.h"
#include "engine/screen/Image.h"
#include "engine/screen/Label.h"
#include "engine/screen/Layout.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/VelmoUtils.h"
#include "game/tools/writers/PanelPhotographer.h"
#include <algorithm>

DESCRIBE(EditorTiles, REQUIRED(Person_), REQUIRED(Words_), REQUIRED(Photographer_))

void EditorTiles::Show(const std::vector<EditorOption>& options, const std::function<bool(const std::string&)>& isChosen) {
    auto isPerson = [](auto& option) { return !option.figure.empty(); };
    bool isSame = std::ranges::equal(options, mOptions, [&](auto& a, auto& b) { return a.id == b.id && isPerson(a) == isPerson(b); });
    mOptions = options;
    if (!isSame) {
        object().get<GridLayout>()->cell = (std::ranges::any_of(options, isPerson) ? Person_ : Words_)->transform.rectangle().size;
        ClearChildObjects(object());
        for (auto& option : options) {
            auto tile = copyHidden(isPerson(option) ? Person_ : Words_, &object());
            tile->get<Button>()->OnClick.add(this, [this, id = option.id] { OnPress(id); });
            tile->setActive(true);
        }
    }
    // Until the end of the frame, the object still has the tiles that were just removed. The new tiles are the last ones.
    std::vector<Ref<Object>> tiles;
    for (auto& child : object().children()) tiles.push_back(child);
    tiles.erase(tiles.begin(), tiles.end() - std::ptrdiff_t(options.size()));
    for (std::size_t i = 0; i < options.size(); ++i) {
        auto& tile = *tiles[i];
        tile.name = options[i].id;
        tile.find("Name")->get<Label>()->text = options[i].text;
        tile.find("Chosen")->setActive(isChosen(options[i].id));
        if (isPerson(options[i])) Photographer_->ShowHead(options[i].figure, tile.find("Picture")->get<Image>());
    }
}
