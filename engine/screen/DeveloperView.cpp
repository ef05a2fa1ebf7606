#include "engine/screen/DeveloperView.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/ReadOnly.h"
#include "engine/core/World.h"
#include "engine/screen/Gpu.h"
#include "engine/screen/Screen.h"
#include <algorithm>
#include <array>
#include <cstring>
#include <deque>
#include <imgui.h>
#include <imgui_stdlib.h>
#include <mutex>

namespace engine {
namespace {

// Draws the panels, which are lists of triangles. Each draw command is clipped to a part of the window, which becomes the viewport.
class PanelPainter {
public:
    PanelPainter() {
        unsigned char* pixels = nullptr;
        int width = 0, height = 0;
        ImGui::GetIO().Fonts->GetTexDataAsRGBA32(&pixels, &width, &height);
        mLetters = std::make_unique<gpu::Texture>(width, height);
        mLetters->write(0, 0, width, height, pixels);
    }

    void draw(const ImDrawData& data, int bottom) {
        mShader.use();
        mLetters->use(0);
        gpu::use({});
        for (int i = 0; i < data.CmdListsCount; ++i) {
            auto& list = *data.CmdLists[i];
            mIndices.assign(list.IdxBuffer.begin(), list.IdxBuffer.end());
            mTriangles.fill(std::span<const ImDrawVert>(list.VtxBuffer.begin(), std::size_t(list.VtxBuffer.size())), mIndices);
            for (auto& command : list.CmdBuffer) {
                auto& part = command.ClipRect;
                Vector2 from{std::max(part.x, 0.f), std::max(part.y, 0.f)};
                Vector2 to{std::min(part.z, data.DisplaySize.x), std::min(part.w, data.DisplaySize.y)};
                if (to.x <= from.x || to.y <= from.y) continue;
                gpu::viewport(int(from.x), bottom + int(data.DisplaySize.y - to.y), int(to.x - from.x), int(to.y - from.y));
                mShader.set("from", from);
                mShader.set("size", Vector2{float(int(to.x - from.x)), float(int(to.y - from.y))});
                mTriangles.draw(command.IdxOffset, command.ElemCount);
            }
        }
    }

private:
    gpu::Shader mShader{R"(
layout(location = 0) in vec2 at;
layout(location = 1) in vec2 cornerUv;
layout(location = 2) in vec4 colour;
uniform vec2 from, size;
out vec2 uv;
out vec4 tint;
void main() {
    vec2 part = (at - from) / size;
    gl_Position = vec4(part.x * 2.0 - 1.0, 1.0 - part.y * 2.0, 0.0, 1.0);
    uv = cornerUv;
    tint = vec4(colour.rgb * colour.a, colour.a);
}
)", R"(
in vec2 uv;
in vec4 tint;
uniform sampler2D letters;
out vec4 result;
void main() { result = tint * texture(letters, uv).a; }
)"};
    gpu::TriangleBuffer mTriangles{{{2}, {2}, {4, gpu::VertexAttribute::Bytes}}};
    std::unique_ptr<gpu::Texture> mLetters;
    std::vector<std::uint32_t> mIndices;
};

// Up to version 1.88 (Debian 12), Dear ImGui has arrays for the state of all keys. Later versions take events.
#if IMGUI_VERSION_NUM < 18900
using Key = ImGuiKey_;
void setKey(ImGuiIO& io, Key key, bool isDown) { io.KeysDown[io.KeyMap[key] = key] = isDown; }
void setCtrl(ImGuiIO& io, bool isDown) { io.KeyCtrl = isDown; }
void setShift(ImGuiIO& io, bool isDown) { io.KeyShift = isDown; }
#else
using Key = ImGuiKey;
void setKey(ImGuiIO& io, Key key, bool isDown) { io.AddKeyEvent(key, isDown); }
void setCtrl(ImGuiIO& io, bool isDown) { io.AddKeyEvent(ImGuiMod_Ctrl, isDown); }
void setShift(ImGuiIO& io, bool isDown) { io.AddKeyEvent(ImGuiMod_Shift, isDown); }
#endif

constexpr std::pair<const char*, Key> keys[] = {
    {"Tab", ImGuiKey_Tab},
    {"Left", ImGuiKey_LeftArrow},
    {"Right", ImGuiKey_RightArrow},
    {"Up", ImGuiKey_UpArrow},
    {"Down", ImGuiKey_DownArrow},
    {"Home", ImGuiKey_Home},
    {"End", ImGuiKey_End},
    {"Delete", ImGuiKey_Delete},
    {"Backspace", ImGuiKey_Backspace},
    {"Return", ImGuiKey_Enter},
    {"Escape", ImGuiKey_Escape},
    {"A", ImGuiKey_A},
    {"C", ImGuiKey_C},
    {"V", ImGuiKey_V},
    {"X", ImGuiKey_X},
    {"Z", ImGuiKey_Z},
};

// ---- buttons: each returns true if it was clicked

namespace EditorGUI {

struct EditorGUIButtons {
    static bool SmallAddButton() { return button("+", white, 30); }
    static bool EditButton() { return button("Edit", {1, 0.92f, 0.02f, 1}, 130); }
    static bool DeleteButton() { return button("X", {1, 0.4f, 0.35f, 1}, 30); }
    static bool SaveButton() { return BigButton("Save"); }
    static bool BigButton(const char* text) {
        ImGui::SetWindowFontScale(20 / ImGui::GetFontSize());
        bool isClicked = button(text, white, 0);
        ImGui::SetWindowFontScale(1);
        return isClicked;
    }

private:
    static inline const ImVec4 white{1, 1, 1, 1};
    static bool button(const char* text, const ImVec4& letters, float width) {
        ImGui::PushStyleColor(ImGuiCol_Text, letters);
        bool isClicked = ImGui::Button(text, {width, 0});
        ImGui::PopStyleColor();
        return isClicked;
    }
};

}
using EditorGUI::EditorGUIButtons;

// ---- fields for settings, depending on their type

// Shows the settings of an object's components. A button only stores its `action`, which is called after all settings were shown.
struct Settings {
    Ref<Object>& chosen;
    std::function<void()> action;
    bool isReadOnly = false;

    void showMembers(const Type& t, void* v) {
        for (auto& row : t.rows) {
            if (row.role == Row::Base) showMembers(row.type(), row.function(v, nullptr));
            if (row.role == Row::Operation && !row.type) showOperation(row, v);
            if (row.role != Row::Member) continue;
            bool wasReadOnly = std::exchange(isReadOnly, isReadOnly || row.function == isReadOnlyMember);
            showValue(row.name, row.type(), static_cast<char*>(v) + row.offset);
            isReadOnly = wasReadOnly;
        }
    }

private:
    void showOperation(const Row& row, void* v) {
        bool isSave = !std::strcmp(row.name, "Save");
        if (!(isSave ? EditorGUIButtons::SaveButton() : EditorGUIButtons::BigButton(row.name))) return;
        action = [&row, v] { guarded(row.name, [&] { row.function(v, nullptr); }); };
    }

    void showEnum(const char* name, const Type& t, int& value) {
        auto now = std::string(enumName(t, value));
        if (!ImGui::BeginCombo(name, now.c_str())) return;
        for (auto& n : t.names) if (ImGui::Selectable(std::string(n.name).c_str(), n.value == value)) value = n.value;
        ImGui::EndCombo();
    }

    void showText(const char* name, const Type& t, void* v) {
        bool isText = *t.id == typeid(Text);
        if (!isText && !isReadOnly) return void(ImGui::InputText(name, static_cast<std::string*>(v)));
        auto& words = isText ? static_cast<Text*>(v)->str() : *static_cast<std::string*>(v);
        ImGui::TextWrapped("%s: %s", name, words.c_str());
    }

    // A reference can't be edited; its button selects the object that it refers to.
    void showReference(const char* name, const Type& t, const void* v) {
        auto* target = t.target(v);
        auto* component = dynamic_cast<Component*>(target);
        auto* object = component ? &component->object() : dynamic_cast<Object*>(target);
        if (!object) return ImGui::LabelText(name, "-");
        ImGui::PushID(name);
        if (EditorGUIButtons::EditButton()) action = [this, next = Ref<Object>(object)] { chosen = next; };
        ImGui::PopID();
        ImGui::SameLine();
        ImGui::Text("%s: %s", name, object->name.c_str());
        if (ImGui::IsItemHovered()) ImGui::SetTooltip("%s", object->path().c_str());
    }

    void showField(const char* name, const Type& t, void* v) {
        ImGui::BeginDisabled(isReadOnly);
        if (*t.id == typeid(Colour)) ImGui::ColorEdit4(name, &static_cast<Colour*>(v)->r);
        else if (t.kind == Type::Bool) ImGui::Checkbox(name, static_cast<bool*>(v));
        else if (t.kind == Type::Int) ImGui::DragInt(name, static_cast<int*>(v));
        else if (t.kind == Type::Float) ImGui::DragFloat(name, static_cast<float*>(v), 0.1f);
        else showEnum(name, t, *static_cast<int*>(v));
        ImGui::EndDisabled();
    }

    void showValue(const char* name, const Type& t, void* v) {
        if (*t.id == typeid(Colour)) return showField(name, t, v);
        switch (t.kind) {
        case Type::Bool: case Type::Int: case Type::Float: case Type::Enum: return showField(name, t, v);
        case Type::String: return showText(name, t, v);
        case Type::Reference: return showReference(name, t, v);
        case Type::Event: return ImGui::LabelText(name, "%s", t.listeners(v)->hasListeners() ? "has listeners" : "-");
        case Type::Maybe: {
            void* held = t.get ? t.get(v) : nullptr;
            if (held) showValue(name, t.item(), held); else ImGui::LabelText(name, "-");
            return;
        }
        case Type::Record:
            if (ImGui::TreeNode(name)) { showMembers(t, v); ImGui::TreePop(); }
            return;
        case Type::List:
            if (!ImGui::TreeNode(name, "%s: %zu", name, t.count(v))) return;
            for (std::size_t i = 0; i < t.count(v); ++i) showValue(std::to_string(i).c_str(), t.item(), t.at(v, i));
            ImGui::TreePop();
            return;
        default: ImGui::LabelText(name, "%s", t.name.c_str());
        }
    }
};

void showTransform(Transform& t) {
    Vector3 position = t.position(), scale = t.scale(), turn = t.rotation().eulerAngles();
    Vector2 size = t.size();
    if (ImGui::DragFloat3("position", &position.x)) t.setPosition(position);
    if (ImGui::DragFloat2("size", &size.x)) t.setSize(size);
    if (ImGui::DragFloat3("rotation", &turn.x)) t.setRotation(Quaternion::euler(turn));
    if (ImGui::DragFloat3("scale", &scale.x, 0.01f)) t.setScale(scale);
}

struct Panels : DeveloperView {
    World& world;
    ImGuiContext* context = ImGui::CreateContext();
    std::unique_ptr<PanelPainter> painter;
    bool& isShown = world.part<DeveloperPanels>().areShown;
    Ref<Object> chosen;
    std::array<float, 240> frames{}, busy{};   // for each of the last frames, in ms: the total time, and the time for computing
    std::size_t now = 0;

    std::mutex mutex;                          // protects `lines`, because any thread can write to the log
    std::deque<LogLine> lines;
    LogListener listener{[this](const LogLine& line) {
        std::lock_guard lock(mutex);
        lines.push_back(line);
        if (lines.size() > 500) lines.pop_front();
    }};

    explicit Panels(World& world) : world(world) {
        auto& io = ImGui::GetIO();
        io.IniFilename = nullptr;
        const char* font = "/usr/share/fonts/truetype/andika/Andika-Regular.ttf";
        if (std::filesystem::exists(font)) io.Fonts->AddFontFromFileTTF(font, 18);
    }
    ~Panels() override { ImGui::DestroyContext(context); }
    bool take(const InputEvent&) override;
    void draw(int width, int height, float busySeconds, int bottom) override;

    void showTree(Object& object) {
        bool isLeaf = object.childCount() == 0;
        ImGui::PushID(&object);
        ImGui::PushStyleVar(ImGuiStyleVar_Alpha, object.isActive() ? 1.f : 0.5f);
        int flags = ImGuiTreeNodeFlags_OpenOnArrow | (isLeaf ? ImGuiTreeNodeFlags_Leaf : 0)
            | (chosen == &object ? ImGuiTreeNodeFlags_Selected : 0);
        bool isOpen = ImGui::TreeNodeEx("", flags, "%s", object.name.c_str());
        if (ImGui::IsItemClicked()) chosen = &object;
        ImGui::PopStyleVar();
        if (isOpen) {
            for (std::size_t i = 0; i < object.childCount(); ++i) showTree(object.child(i));
            ImGui::TreePop();
        }
        ImGui::PopID();
    }

    void showChosen() {
        if (!chosen) return ImGui::TextUnformatted("Choose an object.");
        Settings settings{chosen, {}};
        ImGui::TextUnformatted(chosen->path().c_str());
        if (EditorGUIButtons::SmallAddButton()) settings.action = [this] { chosen = instantiate(chosen, chosen->parent()); };
        ImGui::SameLine();
        if (EditorGUIButtons::DeleteButton()) settings.action = [this] { chosen->destroy(); };
        ImGui::SameLine();
        bool isOn = chosen->isSwitchedOn();
        if (ImGui::Checkbox("active", &isOn)) chosen->setActive(isOn);
        showTransform(chosen->transform);
        for (auto& c : chosen->components()) {
            auto* type = findType(typeid(*c));
            ImGui::PushID(c.get());
            bool isOpen = ImGui::CollapsingHeader(className(typeid(*c)).c_str(), ImGuiTreeNodeFlags_DefaultOpen);
            if (isOpen && type) settings.showMembers(*type, dynamic_cast<void*>(c.get()));
            ImGui::PopID();
        }
        if (settings.action) guarded("the settings", settings.action);
    }

    // Draws a border over the game, around the object that is chosen in the panel.
    void markChosen(Vector2 size) {
        if (!chosen || !chosen->isActive()) return;
        ImVec2 corners[4];
        float unit = size.y / Screen::height;
        for (int i = 0; auto& corner : chosen->transform.worldCorners()) {
            auto seen = screen().toScreen(*chosen, corner);
            if (!seen) return;
            corners[i++] = {seen->x * unit, size.y - seen->y * unit};
        }
        ImGui::GetBackgroundDrawList()->AddPolyline(corners, 4, IM_COL32(255, 0, 200, 255), ImDrawFlags_Closed, 3);
    }

    void showLines(Vector2 size) {
        float unit = size.y / Screen::height;
        auto draw = [&](Vector2 from, Vector2 to, Colour colour) {
            ImGui::GetBackgroundDrawList()->AddLine({from.x * unit, size.y - from.y * unit}, {to.x * unit, size.y - to.y * unit},
                ImColor(colour.r, colour.g, colour.b, colour.a), 2);
        };
        for (auto& set : world.part<DeveloperPanels>().lines) if (set.areShown) guarded(set.name, [&] { set.draw(draw); });
    }

    void showLog() {
        std::lock_guard lock(mutex);
        for (auto& line : lines) {
            ImVec4 colours[] = {{1, 1, 1, 1}, {1, 0.8f, 0.3f, 1}, {1, 0.4f, 0.35f, 1}};
            ImGui::TextColored(colours[int(line.level)], "%s", line.text.c_str());
        }
        if (ImGui::GetScrollY() >= ImGui::GetScrollMaxY()) ImGui::SetScrollHereY(1);
    }

    void showTimes() {
        auto plot = [&](const char* name, const std::array<float, 240>& times) {
            float longest = *std::max_element(times.begin(), times.end());
            auto text = std::to_string(int(longest * 10) / 10.0).substr(0, 5) + " ms at most";
            ImGui::PlotLines(name, times.data(), int(times.size()), int(now), text.c_str(), 0, std::max(longest, 20.f), {0, 50});
        };
        plot("frame", frames);
        plot("busy", busy);
    }

    void show(Vector2 size) {
        markChosen(size);
        showLines(size);
        auto panel = [](const char* name, Vector2 at, Vector2 size, auto&& content) {
            ImGui::SetNextWindowPos({at.x, at.y}, ImGuiCond_FirstUseEver);
            ImGui::SetNextWindowSize({size.x, size.y}, ImGuiCond_FirstUseEver);
            if (ImGui::Begin(name)) content();
            ImGui::End();
        };
        panel("Objects", {10, 10}, {360, size.y * 0.65f}, [&] {
            for (auto& lines : world.part<DeveloperPanels>().lines) ImGui::Checkbox(lines.name.c_str(), &lines.areShown);
            int number = 0;
            for (auto* scene : world.scenes.loaded()) {
                auto name = scene->name + "###" + std::to_string(number++);
                if (ImGui::CollapsingHeader(name.c_str(), ImGuiTreeNodeFlags_DefaultOpen))
                    for (auto& root : scene->roots()) showTree(*root);
            }
        });
        panel("Settings", {size.x - 370, 10}, {360, size.y * 0.65f}, [&] { showChosen(); });
        panel("Log", {10, size.y * 0.65f + 20}, {size.x - 390, size.y * 0.35f - 30}, [&] { showLog(); });
        panel("Times", {size.x - 370, size.y * 0.65f + 20}, {360, 150}, [&] { showTimes(); });
    }
};

bool Panels::take(const InputEvent& e) {
    if (e.kind == InputEvent::KeyPress && e.text == "F1") {
        isShown = !isShown;
        return true;
    }
    if (!isShown) return false;
    auto& io = ImGui::GetIO();
    float unit = io.DisplaySize.y / Screen::height;
    auto move = [&] { io.MousePos = {e.position.x * unit, io.DisplaySize.y - e.position.y * unit}; };
    auto key = [&](bool isDown) {
        for (auto& [name, code] : keys) if (e.text == name) setKey(io, code, isDown);
        if (e.text.ends_with("Ctrl")) setCtrl(io, isDown);
        if (e.text.ends_with("Shift")) setShift(io, isDown);
        return io.WantCaptureKeyboard;
    };
    switch (e.kind) {
    case InputEvent::Press: move(); io.MouseDown[std::clamp(e.button, 0, 2)] = true; return io.WantCaptureMouse;
    case InputEvent::Release: move(); io.MouseDown[std::clamp(e.button, 0, 2)] = false; return io.WantCaptureMouse;
    case InputEvent::Move: move(); return io.WantCaptureMouse;
    case InputEvent::Scroll: io.MouseWheel += e.scroll.y; return io.WantCaptureMouse;
    case InputEvent::KeyPress: return key(true);
    case InputEvent::KeyRelease: return key(false);
    case InputEvent::Type: io.AddInputCharactersUTF8(e.text.c_str()); return io.WantTextInput;
    default: return false;
    }
}

void Panels::draw(int width, int height, float busySeconds, int bottom) {
    float seconds = world.host.clock.realFrameSeconds();
    frames[now] = seconds * 1000;
    busy[now] = busySeconds * 1000;
    now = (now + 1) % frames.size();
    auto& io = ImGui::GetIO();
    io.DisplaySize = {float(width), float(height)};
    io.DeltaTime = std::max(seconds, 0.001f);
    if (!isShown) return;
    if (!painter) painter = std::make_unique<PanelPainter>();
    ImGui::NewFrame();
    show({float(width), float(height)});
    ImGui::Render();
    painter->draw(*ImGui::GetDrawData(), bottom);
}

const auto creator = DeveloperView::create = [](World& world) -> std::unique_ptr<DeveloperView> { return std::make_unique<Panels>(world); };

}
}
