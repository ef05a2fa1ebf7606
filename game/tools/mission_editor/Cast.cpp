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

// The place of a person's XML element in the text of the whole file, as offsets. `end` is 0 if the file has no such person.
struct TextRange { std::size_t begin = 0, end = 0; };
bool isFound(const TextRange& range) { return range.end > 0; }

TextRange personIn(const std::string& text, const std::string& id) {
    for (auto tag = findTag(text, "person", 0); tag; tag = findTag(text, "person", tag->end))
        if (settingIn(text.substr(tag->begin, tag->end - tag->begin), "id") == id) return {tag->begin, tag->end};
    return {};
}

TextRange actorIn(const std::string& text, std::string_view id) {
    for (auto tag = findTag(text, "Actor", 0); tag;) {
        auto end = endOfElement(text, *tag);
        if (text.substr(tag->end, end - tag->end).starts_with("<UniqueID>" + escaped(std::string(id)) + "<")) return {tag->begin, end};
        tag = findTag(text, "Actor", end);
    }
    return {};
}

void removeWithItsLine(std::string& text, TextRange range) {
    auto begin = text.find_last_not_of(" \t", range.begin - 1);
    begin = text[begin] == '\n' ? begin : range.begin;
    text.erase(begin, range.end - begin);
}

// Returns the actor as an XML element, in the form that the file of the actor library has.
std::string actorXml(QuenorWritersToolTag tag, const ActorRecord& actor) {
    Map<QuenorWritersToolTag, List<ActorRecord>> library{{tag, {actor}}};
    auto text = tableXml(type_of<decltype(library)>(), &library);
    auto at = findTag(text, "Actor", 0);
    auto opened = text.substr(at->begin, at->end - at->begin);
    setSetting(opened, "xmlns:xsi", "");       // removes this setting: the root element of the library declares it for all actors
    auto rest = text.substr(at->end, endOfElement(text, *at) - at->end);
    constexpr std::string_view nobody = "<RelatedActors/>";
    if (auto empty = rest.find(nobody); empty != rest.npos) rest.erase(empty, nobody.size());
    return opened + rest;
}

QuenorWritersToolTag tagOf(std::string_view id) {
    for (auto& [tag, actors] : QuenorWritersToolActorLibrary::Actors()) for (auto& actor : actors) if (actor->UniqueID == id) return tag;
    throw std::runtime_error("the actor library has no actor with the id " + std::string(id));
}

void save(const std::string& text) {
    writeResource(ActorLibraryFile::File, ".xml", text);
    QuenorWritersToolActorLibrary::LoadLibrary();
}

}

// ---- reading and changing Figures/Cast.xml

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
    auto range = personIn(text, id);
    person.load_string(text.substr(range.begin, range.end - range.begin).c_str());
    for (auto a : person.document_element().attributes()) look.emplace_back(a.name(), a.value());
    return look;
}

// Returns the folder into which the build writes the figures and templates of the cast.
static std::filesystem::path buildFolder() {
    return std::filesystem::path(findResource("Figures/tovira", ".figure")).parent_path().parent_path();
}

// An id is taken if the cast has a person with this id, or if a template exists that the new person's templates would replace. If there is
// also a figure with this id, the templates and the figure are left over from a removed person, and the id is free again.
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
    auto range = personIn(text, id);
    return settingIn(text.substr(range.begin, range.end - range.begin), setting);
}

void Cast::Set(const std::string& id, const std::string& setting, const std::string& value) {
    auto text = textOf(File);
    auto range = personIn(text, id);
    if (!isFound(range)) throw std::runtime_error("the cast has no person with the id " + id);
    auto tag = text.substr(range.begin, range.end - range.begin);
    setSetting(tag, setting, value, setting == "about" ? "name" : "hairstyle");
    text.replace(range.begin, range.end - range.begin, tag);
    writeResource(File, ".xml", text);
}

void Cast::Add(const std::string& id, const Settings& who, const Settings& look, const std::string& after) {
    auto text = textOf(File);
    auto range = personIn(text, after);
    if (!isFound(range)) throw std::runtime_error("the cast has no person with the id " + after);
    std::string person = "\n    <person id=\"" + escaped(id) + "\"";
    auto add = [&](const Settings& all, const char* before) {
        for (auto& [name, value] : all) if (!value.empty()) person += std::exchange(before, " ") + name + "=\"" + escaped(value) + "\"";
    };
    add(who, " ");
    add(look, "\n      ");
    text.insert(range.end, person + "/>");
    writeResource(File, ".xml", text);
}

void Cast::Remove(const std::string& id) {
    auto text = textOf(File);
    if (auto range = personIn(text, id); isFound(range)) removeWithItsLine(text, range);
    writeResource(File, ".xml", text);
}

void Cast::UpdateFigures(const std::string& before) {
    // Any figure that exists in every build: new figures are written to its folder.
    constexpr auto existingFigure = "Figures/tovira";
    auto read = [](const std::string& text) {
        pugi::xml_document cast;
        if (auto result = cast.load_string(text.c_str()); !result)
            throw std::runtime_error(std::string(File) + ".xml: " + result.description());
        return cast;
    };
    auto oldCast = read(before), newCast = read(textOf(File));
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
    auto assets = Theater3DAssestsDataHandler::Get3DAssests(); // the characters that the writers' tool offers
    auto& rigs = assets.AvailableCharacters;
    auto rig = [](pugi::xml_node person) { return engine::Text(rigOf(person.attribute("id").value())); };
    for (auto person : people(newCast)) {
        std::string id = person.attribute("id").value();
        if (!std::ranges::count(rigs, rig(person))) rigs.push_back(rig(person));
        if (looks(person) == looks(find(oldCast, id.c_str())) && hasResource("Figures/" + id, ".figure")) continue;
        auto parts = std::filesystem::path(findResource("Figures/parts/head", ".svg")).parent_path();
        writeResource("Figures/" + id, ".figure", paperFigure(person, parts), existingFigure);
        for (auto& [path, text] : castTemplates(person)) writeResource(path, ".xml", text, rigPath("tovira"));
    }
    for (auto person : people(oldCast)) {
        if (find(newCast, person.attribute("id").value())) continue;
        auto built = buildFolder();
        auto remove = [&](const std::string& path, const char* kind) { std::filesystem::remove(built / (path + kind)); };
        remove(std::string("Figures/") + person.attribute("id").value(), ".figure");
        for (auto& [path, text] : castTemplates(person)) remove(path, ".xml");
        std::erase(rigs, rig(person));
    }
    if (rigs != Theater3DAssestsDataHandler::Get3DAssests().AvailableCharacters) Theater3DAssestsDataHandler::Set3DAssests(assets);
}

// ---- changing WritersTool/ActorLibrary.xml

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
    auto text = textOf(File), line = "    " + actorXml(tag, copyOf(actor)) + "\n";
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
    auto range = actorIn(text, id);
    if (!isFound(range)) return;
    removeWithItsLine(text, range);
    for (auto all = findTag(text, "ArrayOfActor", 0); all; all = findTag(text, "ArrayOfActor", all->end)) {
        auto item = text.rfind("<item>", all->begin);
        if (childrenOf(text, *all).empty()) return removeWithItsLine(text, {item, text.find("</item>", all->end) + 7}), save(text);
    }
    save(text);
}

// Rewrites only those members of the actor that `how` has changed.
void ActorLibraryFile::ChangeActor(std::string_view id, const std::function<void(Actor&)>& how) {
    auto tag = tagOf(id);
    auto old = GetActor(tag, id);
    auto changed = copyOf(*old);
    how(*changed);
    // The related actors by their tags, without tags that have no actors any more.
    Map<QuenorWritersToolTag, List<Text>> related = EMPTY;
    for (auto kind : valuesOf<QuenorWritersToolTag>())
        if (auto* list = changed->RelatedActors.find(kind); list && !(list->empty() && !old->GetRelatedActors(kind).empty()))
            related[kind] = *list;
    if (related.size() != old->RelatedActors.size()) changed->RelatedActors = related;
    auto oldXml = actorXml(tag, old), newXml = actorXml(tag, changed), text = textOf(File);
    auto members = [](const std::string& actor) { return childrenOf(actor, *findTag(actor, "Actor", 0)); };
    auto range = actorIn(text, id);
    if (oldXml == newXml || !isFound(range)) return;
    auto actor = text.substr(range.begin, range.end - range.begin);
    auto find = [](const std::vector<XmlTag>& all, const std::string& name) { return std::ranges::find(all, name, &XmlTag::name); };
    for (auto& member : members(oldXml)) {
        auto after = members(newXml), now = members(actor);
        if (auto memberNow = find(now, member.name); find(after, member.name) == after.end() && memberNow != now.end())
            actor.erase(memberNow->begin, memberNow->end - memberNow->begin);
    }
    std::string last;
    for (auto& member : members(newXml)) {
        auto words = newXml.substr(member.begin, member.end - member.begin);
        auto before = members(oldXml), now = members(actor);
        auto old = find(before, member.name), memberNow = find(now, member.name);
        if (memberNow == now.end()) actor.insert(last.empty() ? findTag(actor, "Actor", 0)->end : find(now, last)->end, words);
        else if (old == before.end() || oldXml.substr(old->begin, old->end - old->begin) != words)
            actor.replace(memberNow->begin, memberNow->end - memberNow->begin, words);
        last = member.name;
    }
    text.replace(range.begin, range.end - range.begin, actor);
    save(text);
}
