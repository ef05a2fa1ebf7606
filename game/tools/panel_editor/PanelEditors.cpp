// Console commands for designers of comic panels. They apply to the panel that is being shown:
//
//   panel          writes a design file for the panel, which the game uses from its next start on
//   angle low      shows the panel from below. Other angles: midlow, mid, high, exhigh
//   bubble 0       adds a place for a speech bubble in column 0. It can be moved in the developer panels (F1)
//   bubble         copies the added places to the clipboard, as lines for the file with the panel's layout
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Parts.h"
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
        return panel ? Execute(*panel, args.size() > 1 ? args[1] : "") : "No comic panel is being shown.";
    }
    virtual std::string Execute(TheaterActiveComicPanel& panel, const std::string& argument) = 0;
};

class PanelCommand : public StageCommand {
    std::string GetCommandText() const override { return "panel"; }
    std::string ExecuteHelp() const override { return "panel: panel\n   Writes a design file for the visible comic panel"; }

    std::string Execute(TheaterActiveComicPanel& panel, const std::string&) override {
        try {
            return "The design is in " + PanelFiles::Write(panel) + ".xml. The game uses it from the next start on.";
        } catch (std::exception& e) {
            return std::string("The design can't be saved: ") + e.what();
        }
    }
    DESCRIBED(PanelCommand);
};
DESCRIBE(PanelCommand)

class PanelCameraEditor : public StageCommand {
    std::string GetCommandText() const override { return "angle"; }
    std::string ExecuteHelp() const override {
        return "angle: e.g.angle low\n   Shows the panel from another angle: low, midlow, mid, high, exhigh";
    }

    std::string Execute(TheaterActiveComicPanel& panel, const std::string& argument) override {
        using enum PanelCamera;
        for (auto angle : {Low, MidLow, Mid, High, ExHigh})
            if (lowerCase(std::string(nameOf(angle))) == argument) return SetCamera(panel, angle);
        return ExecuteHelp();
    }

    // Shows the panel from this angle: takes the positions and scales of its layers from the panel's template for the angle.
    static std::string SetCamera(TheaterActiveComicPanel& panel, PanelCamera angle) {
        auto id = panel.ComicPanelId() + "~" + std::string(nameOf(angle)), path = "VelmoTheater/ComicPanels/" + id;
        if (!hasResource(path, ".xml")) return panel.ComicPanelId() + " isn't designed for this angle.";
        auto angleTemplate = loadTemplate(path);
        for (auto* layer : {"Stage/Backdrop", "Stage/Behind", "Stage/Cast", "Stage/Front"}) {
            auto layerObject = panel.object().find(layer);
            if (auto entrance = layerObject->get<Entrance>()) entrance->SkipToEnd();
            layerObject->transform.setPosition(angleTemplate->find(layer)->transform.position());
            layerObject->transform.setScale(angleTemplate->find(layer)->transform.scale());
        }
        auto background = GetBackground(panel.BackgroundMaterial(), std::string(nameOf(angle)));
        panel.SetBackground(background);
        return id + ", " + background;
    }

    // Returns the background that shows the same place from the new angle: Park_Pond_Shore_02_High for Park_Pond_Shore_02_Low. If there is
    // no such background, returns the old one.
    static std::string GetBackground(const std::string& defaultBackground, const std::string& newCamAngle) {
        if (defaultBackground.find("Horizon") != std::string::npos) return defaultBackground;
        auto parts = split(defaultBackground, '_');
        auto variant = parts.size() > 3 && parts[parts.size() - 2].find('0') != std::string::npos ? parts[parts.size() - 2] : "";
        parts.resize(3);
        auto prefix = parts[0] + "_" + parts[1] + "_" + parts[2] + "_";
        Words names{prefix + newCamAngle};
        if (variant != "01") names.insert(names.begin(), prefix + "01_" + newCamAngle);
        if (!variant.empty()) names.insert(names.begin(), prefix + variant + "_" + newCamAngle);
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
        return "bubble: e.g.bubble 0\n   Adds a speech bubble in this column (0 or 1), which you can move in the inspector (F1)\n"
               "   Without a number, copies the XML of the added bubbles";
    }

    std::string Execute(TheaterActiveComicPanel& panel, const std::string& argument) override {
        if (argument.empty()) return CopyLines(panel);
        auto bubble = argument == "0" || argument == "1" ? AddNewDialogue(panel, argument[0] - '0') : nullptr;
        return bubble ? bubble->object().name + " covers the last one. Move it in the inspector (F1), then enter `bubble`"
                      : "There is no such column.";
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
        auto location = copy->get<DialogLocation>();
        location->SetDialogueValues(slot, row);
        location->alignment = {};
        location->Construct(column + "," + number, QuenorSpeechBubbleType::Default, nullptr);
        location->SetDialogBoxActive(true);
        return location;
    }

    // Copies the added places to the clipboard, one line each, to be pasted below Bubbles in a file of VelmoTheater/Layouts.
    static std::string CopyLines(const TheaterActiveComicPanel& panel) {
        std::string lines;
        auto rounded = [](Vector2 v) { return std::to_string(std::lround(v.x)) + " " + std::to_string(std::lround(v.y)); };
        for (auto& each : panel.object().findAllBelow<DialogLocation>(Find::All)) {
            auto& object = each->object();
            if (!object.name.starts_with("SpeechBubble_")) continue;
            lines += "<object position=\"" + rounded(object.transform.position().xy()) + "\" size=\"" + rounded(object.transform.size())
                + "\"><DialogLocation SetId=\"" + std::to_string(each->GetSetId()) + "\" UniqueDialogId=\""
                + std::to_string(each->UniqueDialogId()) + "\" speaker=\"" + each->speaker + "\" alignment=\"0 0\"/></object>\n";
        }
        Window::setClipboard(lines);
        return lines.empty() ? "No speech bubble was added." : lines + "These lines are copied. Paste them into the layout, below Bubbles.";
    }
    DESCRIBED(PanelDialogueEditor);
};
DESCRIBE(PanelDialogueEditor)

}
