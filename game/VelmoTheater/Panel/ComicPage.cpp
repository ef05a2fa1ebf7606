#include "game/VelmoTheater/Panel/ComicPage.h"
#include "engine/core/Describe.h"
#include "engine/core/World.h"
#include "engine/screen/Image.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Tween.h"
#include "game/VelmoTheater/Panel/TheaterActiveComicPanel.h"
#include "game/kernel/VelmoUtils.h"
#include <algorithm>
#include <numeric>
#include <span>

DESCRIBE(ComicPage)

namespace {

constexpr float edge = 34, gutter = 14;

// Relative widths of the panels in each row, for pages with one to six panels.
constexpr float rowWidths[][3][3] = {
    {{1}}, {{1, 1}}, {{1.3f, 1}, {1}}, {{1.35f, 1}, {1, 1.35f}}, {{1.35f, 1}, {1, 1.1f, 1}}, {{1, 1.2f, 1}, {1.2f, 1, 1}}};
}

std::vector<Rectangle> ComicPage::PanelRectangles(int panelCount, Vector2 size) {
    std::vector<Rectangle> rectangles;
    int count = std::clamp(panelCount, 1, MaxPanels);
    auto& rows = rowWidths[count - 1];
    auto rowCount = std::count_if(std::begin(rows), std::end(rows), [](auto& row) { return row[0] > 0; });
    float height = (size.y - 2 * edge - gutter * float(rowCount - 1)) / float(rowCount), y = size.y - edge;
    for (auto& row : std::span(rows).first(std::size_t(rowCount))) {
        auto inRow = std::count_if(std::begin(row), std::end(row), [](float width) { return width > 0; });
        float unit = (size.x - 2 * edge - gutter * float(inRow - 1)) / std::accumulate(std::begin(row), std::end(row), 0.f), x = edge;
        for (float width : std::span(row).first(std::size_t(inRow))) {
            rectangles.push_back({{x, y - height}, {width * unit, height}});
            x += width * unit + gutter;
        }
        y -= height + gutter;
    }
    return rectangles;
}

void ComicPage::Clear(int panelCount) {
    ClearChildObjects(object());
    mPanelRectangles = PanelRectangles(panelCount, transform().rectangle().size);
    mFilledCount = 0;
}

void ComicPage::Add(TheaterActiveComicPanel& panel) {
    if (IsFull()) return;
    auto area = mPanelRectangles[std::size_t(mFilledCount++)];
    auto page = transform().rectangle();
    Ref<Object> picture = &world().adopt(object(), std::make_unique<Object>("Panel " + std::to_string(mFilledCount)));
    auto image = picture->add<Image>();
    auto pixels = area.size * std::min(1.f, screen().pixelsInUnit());
    image->drawing = panel.Photograph(int(pixels.x), int(pixels.y));
    picture->transform.setSize(area.size);

    Vector2 target = page.min + area.centre() - page.centre();
    float fullScale = std::max(page.size.x / area.size.x, page.size.y / area.size.y);
    auto show = [picture, target, fullScale](float part) {
        float size = fullScale + (1 - fullScale) * part;
        picture->transform.setScale({size, size, 1});
        picture->transform.setPosition(target * part);
    };
    show(0);
    tween(picture, 0.f, 1.f, {.seconds = 0.45f, .ease = Ease::OutCubic}, show);
}
