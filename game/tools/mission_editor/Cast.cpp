#include "game/tools/mission_editor/Cast.h"
#include "engine/core/Describe.h"
#include "engine/core/TableXml.h"
#include "engine/resources/Resources.h"
#include "game/VelmoTheater/Rig.h"
#include "game/VelmoTheater/TheaterComicPanelDesignData.h"
#include "game/tools/text/Tags.h"
#include "generators/CastTemplates.h"
#include "generators/PaperFigure.h"
#include <algorithm>
#include <stdexcept>

namespace {

std::string textOf(const std::string& path) {
    std::string text;
    if (!readResource(path, ".xml", text)) throw std::runtime_error("there is no " + path + ".xml");
    return text;
}

// Where somebody's element is, in a text with all of them.
struct Place { std::size_t begin = 0, end = 0; };
bool isThere(const Place& place) { return place.end > 0; }

Place personIn(const std::string& text, const std::string& id) {
    for (auto tag = findTag(text, "person", 0); tag; tag = findTag(text, "person", tag->end))
        if (settingIn(text.substr(tag->begin, tag->end - tag->begin), "id") == id) return {tag->begin, tag->end};
    return {};
}

Place actorIn(const std::string& text, std::string_view id) {
    for (auto tag = findTag(text, "Actor", 0); tag;) {
        auto end = endOfElement(text, *tag);
        if (text.substr(tag->end, end - tag->end).starts_with("<UniqueID>" + escaped(std::string(id)) + "<")) return {tag->begin, end};
        tag = findTag(text, "Actor", end);
    }
    return {};
}

void removeWithItsLine(std::string& text, Place place) {
    auto begin = text.find_last_not_of(" \t", place.begin - 1);
    begin = text[begin] == '\n' ? begin : place.begin;
    text.erase(begin, place.end - begin);
}

// The library as one entry, of which only the actor is taken.
std::string written(QuenorWritersToolTag tag, const ActorRecord& actor) {
    Map<QuenorWritersToolTag, List<ActorRecord>> library{{tag, {actor}}};
    auto text = tableXml(type_of<decltype(library)>(), &library);
    auto at = findTag(text, "Actor", 0);
    auto opened = text.substr(at->begin, at->end - at->begin);
    setSetting(opened, "xmlns:xsi", "");       // the library declares it for everybody
    auto rest = text.substr(at->end, endOfElement(text, *at) - at->end);
    constexpr std::string_view nobody = "<RelatedActors/>";
    if (auto empty = rest.find(nobody); empty != rest.npos) rest.erase(empty, nobody.size());
    return opened + rest;
}

QuenorWritersToolTag tagOf(std::string_view id) {
    for (auto& [tag, actors] : QuenorWritersToolActorLibrary::Actors()) for (auto& actor : actors) if (actor->UniqueID == id) return tag;
    throw std::runtime_error("nobody in the library is called " + std::string(id));
}

void save(const std::string& text) {
    writeResource(ActorLibraryFile::File, ".xml", text);
    QuenorWritersToolActorLibrary::LoadLibrary();
}

}

// ---- who they are, and what they look like

std::vector<std::string> Cast::All(const std::string& setting) {
    std::vector<std::string> all;
    auto text = textOf(File);
    for (auto tag = findTag(text, "person", 0); tag; tag = findTag(text, "person", tag->end))
        all.push_back(settingIn(text.substr(tag->begin, tag->end - tag->begin), setting));
    return all;
}

Cast::Settings Cast::Look(const std::string& id) {
    Settings look;
    pugi::xml_document person;
    auto text = textOf(File);
    auto place = personIn(text, id);
    person.load_string(text.substr(place.begin, place.end - place.begin).c_str());
    for (auto a : person.document_element().attributes()) look.emplace_back(a.name(), a.value());
    return look;
}

// Where the build puts what it makes of the cast.
static std::filesystem::path buildFolder() {
    return std::filesystem::path(findResource("Figures/tovira", ".figure")).parent_path().parent_path();
}

// What the build has made of somebody who is gone is in nobody's way.
bool Cast::IsFree(const std::string& id) {
    pugi::xml_document nobody;
    auto person = nobody.append_child("person");
    person.append_attribute("id").set_value(id.c_str());
    return !Has(id) && (hasResource("Figures/" + id, ".figure") || std::ranges::none_of(castTemplates(person), [](auto& file) {
        return hasResource(file.first, ".xml");
    }));
}

std::string Cast::Get(const std::string& id, const std::string& setting) {
    auto text = textOf(File);
    auto place = personIn(text, id);
    return settingIn(text.substr(place.begin, place.end - place.begin), setting);
}

void Cast::Set(const std::string& id, const std::string& setting, const std::string& value) {
    auto text = textOf(File);
    auto place = personIn(text, id);
    if (!isThere(place)) throw std::runtime_error("nobody in the cast is called " + id);
    auto tag = text.substr(place.begin, place.end - place.begin);
    setSetting(tag, setting, value, setting == "about" ? "name" : "hairstyle");
    text.replace(place.begin, place.end - place.begin, tag);
    writeResource(File, ".xml", text);
}

void Cast::Add(const std::string& id, const Settings& who, const Settings& look, const std::string& after) {
    auto text = textOf(File);
    auto place = personIn(text, after);
    if (!isThere(place)) throw std::runtime_error("nobody in the cast is called " + after);
    std::string person = "\n    <person id=\"" + escaped(id) + "\"";
    auto add = [&](const Settings& all, const char* before) {
        for (auto& [name, value] : all) if (!value.empty()) person += std::exchange(before, " ") + name + "=\"" + escaped(value) + "\"";
    };
    add(who, " ");
    add(look, "\n      ");
    text.insert(place.end, person + "/>");
    writeResource(File, ".xml", text);
}

void Cast::Remove(const std::string& id) {
    auto text = textOf(File);
    if (auto place = personIn(text, id); isThere(place)) removeWithItsLine(text, place);
    writeResource(File, ".xml", text);
}

void Cast::CutOut(const std::string& before) {
    constexpr auto somebodys = "Figures/tovira";               // where the build makes them
    auto read = [](const std::string& text) {
        pugi::xml_document cast;
        if (auto result = cast.load_string(text.c_str()); !result)
            throw std::runtime_error(std::string(File) + ".xml: " + result.description());
        return cast;
    };
    auto then = read(before), now = read(textOf(File));
    auto people = [](const pugi::xml_document& cast) { return cast.document_element().first_child().children("person"); };
    auto find = [](const pugi::xml_document& cast, const char* id) {
        return cast.document_element().first_child().find_child_by_attribute("id", id);
    };
    auto looks = [](pugi::xml_node person) {
        std::string look;
        for (auto a : person.attributes())
            if (std::string_view(a.name()) != "about" && std::string_view(a.name()) != "name")
                look += std::string(a.name()) + "=" + a.value() + "\n";
        return look;
    };
    auto offered = Theater3DAssestsDataHandler::Get3DAssests();                // the writers tool's list
    auto& rigs = offered.AvailableCharacters;
    auto rig = [](pugi::xml_node person) { return engine::Text(rigOf(person.attribute("id").value())); };
    for (auto person : people(now)) {
        std::string id = person.attribute("id").value();
        if (!std::ranges::count(rigs, rig(person))) rigs.push_back(rig(person));
        if (looks(person) == looks(find(then, id.c_str())) && hasResource("Figures/" + id, ".figure")) continue;
        auto parts = std::filesystem::path(findResource("Figures/parts/head", ".svg")).parent_path();
        writeResource("Figures/" + id, ".figure", paperFigure(person, parts), somebodys);
        for (auto& [path, text] : castTemplates(person)) writeResource(path, ".xml", text, rigPath("tovira"));
    }
    for (auto person : people(then)) {
        if (find(now, person.attribute("id").value())) continue;
        auto built = buildFolder();
        auto remove = [&](const std::string& path, const char* kind) { std::filesystem::remove(built / (path + kind)); };
        remove(std::string("Figures/") + person.attribute("id").value(), ".figure");
        for (auto& [path, text] : castTemplates(person)) remove(path, ".xml");
        std::erase(rigs, rig(person));
    }
    if (rigs != Theater3DAssestsDataHandler::Get3DAssests().AvailableCharacters) Theater3DAssestsDataHandler::Set3DAssests(offered);
}

// ---- and their parts in stories

static std::shared_ptr<Actor> copyOf(const Actor& actor) {
    auto* kind = actualType(type_of<Actor>(), &actor);
    std::shared_ptr<Actor> copy(static_cast<Actor*>(kind->make()));
    kind->assign(copy.get(), &actor);
    return copy;
}

void ActorLibraryFile::AddActorToLibrary(QuenorWritersToolTag tag, const Actor& actor) {
    bool isStored = tag != QuenorWritersToolTag::AltHeroes && tag != QuenorWritersToolTag::NPC;
    if (!isStored || !IsNewActor(actor.UniqueID)) return;
    const std::string name(nameOf(tag));
    auto text = textOf(File), line = "    " + written(tag, copyOf(actor)) + "\n";
    for (auto all = findTag(text, "ArrayOfActor", 0); all; all = findTag(text, "ArrayOfActor", all->end)) {
        auto key = text.rfind("<QuenorWritersToolTag>", all->begin) + 22;
        if (text.substr(key, text.find('<', key) - key) != name) continue;
        text.insert(text.rfind('\n', text.find("</ArrayOfActor>", all->end)) + 1, line);
        return save(text);
    }
    text.insert(text.rfind("</Actors>"),
        "  <item><key><QuenorWritersToolTag>" + name + "</QuenorWritersToolTag></key><value><ArrayOfActor>\n" + line
            + "  </ArrayOfActor></value></item>\n");
    save(text);
}

void ActorLibraryFile::RemoveActorFromLibrary(std::string_view id) {
    auto text = textOf(File);
    auto place = actorIn(text, id);
    if (!isThere(place)) return;
    removeWithItsLine(text, place);
    for (auto all = findTag(text, "ArrayOfActor", 0); all; all = findTag(text, "ArrayOfActor", all->end)) {
        auto item = text.rfind("<item>", all->begin);
        if (childrenOf(text, *all).empty()) return removeWithItsLine(text, {item, text.find("</item>", all->end) + 7}), save(text);
    }
    save(text);
}

// Only the members that differ are written.
void ActorLibraryFile::ChangeActor(std::string_view id, const std::function<void(Actor&)>& how) {
    auto tag = tagOf(id);
    auto old = GetActor(tag, id);
    auto changed = copyOf(*old);
    how(*changed);
    Map<QuenorWritersToolTag, List<Text>> related = EMPTY;     // in the usual order, and a list that has lost its last one goes, too
    for (auto kind : valuesOf<QuenorWritersToolTag>())
        if (auto* list = changed->RelatedActors.find(kind); list && !(list->empty() && !old->GetRelatedActors(kind).empty()))
            related[kind] = *list;
    if (related.size() != old->RelatedActors.size()) changed->RelatedActors = related;
    auto was = written(tag, old), is = written(tag, changed), text = textOf(File);
    auto members = [](const std::string& actor) { return childrenOf(actor, *findTag(actor, "Actor", 0)); };
    auto place = actorIn(text, id);
    if (was == is || !isThere(place)) return;
    auto actor = text.substr(place.begin, place.end - place.begin);
    auto find = [](const std::vector<XmlTag>& all, const std::string& name) { return std::ranges::find(all, name, &XmlTag::name); };
    for (auto& member : members(was)) {
        auto after = members(is), now = members(actor);
        if (auto place = find(now, member.name); find(after, member.name) == after.end() && place != now.end())
            actor.erase(place->begin, place->end - place->begin);
    }
    std::string last;
    for (auto& member : members(is)) {
        auto words = is.substr(member.begin, member.end - member.begin);
        auto before = members(was), now = members(actor);
        auto old = find(before, member.name), place = find(now, member.name);
        if (place == now.end()) actor.insert(last.empty() ? findTag(actor, "Actor", 0)->end : find(now, last)->end, words);
        else if (old == before.end() || was.substr(old->begin, old->end - old->begin) != words)
            actor.replace(place->begin, place->end - place->begin, words);
        last = member.name;
    }
    text.replace(place.begin, place.end - place.begin, actor);
    save(text);
}
