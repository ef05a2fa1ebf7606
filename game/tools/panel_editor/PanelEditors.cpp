// For who makes comic panels: the console changes the one that is on the stage, so its maker sees what it would be like. `panel` gives it a
// file of its own, `angle` looks at it from below or above, `bubble` adds a place for words, which F1 moves about, and has the line that its
// layout needs.
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Parts.h"
#include "engine/core/World.h"
#include "engine/resources/Resources.h"
#include "engine/screen/Window.h"
#include "game/VelmoTheater/Panel/DialogLocation.h"
#include "game/VelmoTheater/Panel/Entrance.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/VelmoTheater/PanelCamera.h"
#include "game/VelmoTheater/Playback/TheaterManager.h"
#include "game/VelmoTheater/QuenorSpeechBubbleType.h"
#include "game/content/ResourceContainer.h"
#include "game/kernel/HiddenCopy.h"
#include "game/kernel/VelmoUtils.h"
#include "game/tools/debug/DeveloperCommandsManager.h"
#include "game/tools/panel_editor/PanelFiles.h"
#include <cmath>

namespace {

using Words = std::vector<std::string>;

class StageCommand : public Component, public ICheatCommand {
    std::string Execute(const Words& args) override {
        auto theater = TheaterManager::Get();
        auto panel = theater ? theater->ActivePanel() : nullptr;
        return panel ? Execute(*panel, args.size() > 1 ? args[1] : "") : "No comic is on the stage.";
    }
    virtual std::string Execute(TheaterActiveComicPanel& panel, const std::string& wish) = 0;
};

class PanelCommand : public StageCommand {
    std::string GetCommandText() const override { return "panel"; }
    std::string ExecuteHelp() const override { return "panel: panel\n   Gives the comic panel on the stage a file of its own"; }

    std::string Execute(TheaterActiveComicPanel& panel, const std::string&) override {
        try {
            return "It stands in " + PanelFiles::Write(panel) + ".xml, and counts from the next start on.";
        } catch (std::exception& e) {
            return std::string("It isn't written: ") + e.what();
        }
    }
    DESCRIBED(PanelCommand);
};
DESCRIBE(PanelCommand)

class PanelCameraEditor : public StageCommand {
    std::string GetCommandText() const override { return "angle"; }
    std::string ExecuteHelp() const override { return "angle: e.g.angle low\n   The panel from there: low, midlow, mid, high, exhigh"; }

    std::string Execute(TheaterActiveComicPanel& panel, const std::string& wish) override {
        using enum PanelCamera;
        for (auto angle : {Low, MidLow, Mid, High, ExHigh})
            if (lowerCase(std::string(nameOf(angle))) == wish) return SetCamera(panel, angle);
        return ExecuteHelp();
    }

    // Its template for that angle tells how large everything is seen from there.
    static std::string SetCamera(TheaterActiveComicPanel& panel, PanelCamera angle) {
        auto id = panel.ComicPanelId() + "~" + std::string(nameOf(angle)), path = "VelmoTheater/ComicPanels/" + id;
        if (!hasResource(path, ".xml")) return panel.ComicPanelId() + " is seen from one side only.";
        auto seen = loadTemplate(path);
        for (auto* layer : {"Stage/Backdrop", "Stage/Cast", "Stage/Things"}) {
            auto there = panel.object().find(layer);
            if (auto entrance = there->get<Entrance>()) entrance->Rest();
            there->transform.setPosition(seen->find(layer)->transform.position());
            there->transform.setScale(seen->find(layer)->transform.scale());
        }
        auto background = GetBackground(panel.BackgroundMaterial(), std::string(nameOf(angle)));
        panel.SetBackground(background);
        return id + ", " + background;
    }

    // The same place as somebody has drawn it for that angle: Park_Pond_Shore_02_Low is Park_Pond_Shore_02_High from there.
    static std::string GetBackground(const std::string& defaultBackground, const std::string& newCamAngle) {
        if (defaultBackground.find("Horizon") != std::string::npos) return defaultBackground;
        auto parts = split(defaultBackground, '_');
        auto variant = parts.size() > 3 && parts[parts.size() - 2].find('0') != std::string::npos ? parts[parts.size() - 2] : "";
        parts.resize(3);
        auto place = parts[0] + "_" + parts[1] + "_" + parts[2] + "_";
        Words names{place + newCamAngle};
        if (variant != "01") names.insert(names.begin(), place + "01_" + newCamAngle);
        if (!variant.empty()) names.insert(names.begin(), place + variant + "_" + newCamAngle);
        for (auto& name : names) {
            bool isThere = ResourceContainer::CheckBackgroundExists(name);
            logInfo(isThere ? "Changed background [" + defaultBackground + "] for [" + name + "]"
                            : "Couldn't find a background for path [" + name + "] to replace [" + defaultBackground + "]");
            if (isThere) return name;
        }
        return defaultBackground;
    }
    DESCRIBED(PanelCameraEditor);
};
DESCRIBE(PanelCameraEditor)

class PanelDialogueEditor : public StageCommand {
    std::string GetCommandText() const override { return "bubble"; }
    std::string ExecuteHelp() const override {
        return "bubble: e.g.bubble 0\n   One more place for words in that column. Move it with F1; without a number, its line is copied";
    }

    std::string Execute(TheaterActiveComicPanel& panel, const std::string& wish) override {
        if (wish.empty()) return CopyLines(panel);
        auto place = wish == "0" || wish == "1" ? AddNewDialogue(panel, wish[0] - '0') : nullptr;
        return place ? place->object().name + " lies on the last one. Move it with F1, then say `bubble`" : "There is no such column.";
    }

    static Ref<DialogLocation> AddNewDialogue(TheaterActiveComicPanel& panel, int slot) {
        Ref<DialogLocation> last;
        int row = 0;
        for (auto& each : panel.object().findAllBelow<DialogLocation>(Find::All)) if (each->GetSetId() == slot) last = each, ++row;
        if (!last) return nullptr;
        auto column = std::to_string(slot), number = std::to_string(row);
        auto copy = copyHidden(&last->object(), last->object().parent());
        ClearChildObjectsImmidiate(*copy);
        copy->name = "SpeechBubble_" + column + "_" + number;
        auto place = copy->get<DialogLocation>();
        place->SetDialogueValues(slot, row);
        place->hugs = {};
        place->Construct(column + "," + number, QuenorSpeechBubbleType::Default, nullptr);
        place->SetDialogBoxActive(true);
        return place;
    }

    // As they stand below Bubbles in a file of VelmoTheater/Layouts.
    static std::string CopyLines(const TheaterActiveComicPanel& panel) {
        std::string lines;
        auto rounded = [](Vector2 v) { return std::to_string(std::lround(v.x)) + " " + std::to_string(std::lround(v.y)); };
        for (auto& each : panel.object().findAllBelow<DialogLocation>(Find::All)) {
            auto& place = each->object();
            if (!place.name.starts_with("SpeechBubble_")) continue;
            lines += "<object position=\"" + rounded(place.transform.position().xy()) + "\" size=\"" + rounded(place.transform.size())
                + "\"><DialogLocation SetId=\"" + std::to_string(each->GetSetId()) + "\" UniqueDialogId=\""
                + std::to_string(each->UniqueDialogId()) + "\" speaker=\"" + each->speaker + "\" hugs=\"0 0\"/></object>\n";
        }
        Window::copy(lines);
        return lines.empty() ? "Nothing was added." : lines + "It is copied: paste it into the layout, below Bubbles.";
    }
    DESCRIBED(PanelDialogueEditor);
};
DESCRIBE(PanelDialogueEditor)

}
