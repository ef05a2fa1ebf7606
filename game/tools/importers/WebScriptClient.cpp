#include "game/tools/importers/WebScriptClient.h"
#include "engine/core/Describe.h"
#include "game/kernel/ApplicationSpecific.h"
#include <algorithm>
#include <sstream>
#include <stdexcept>

DESCRIBE(WebScriptClient)

namespace {

// The codes in the script's answers. An answer with tables begins with its code, and the tables follow. Any other answer is just a code.
struct Code { const char* code; const char* status; bool hasTables = false; WebScriptAction query{}; };
constexpr Code codes[] = {
    {"OBJ_DATA", "Object data received correctly.", true, WebScriptAction::getObjects},
    {"TBL_DATA", "Table data received correctly.", true, WebScriptAction::getTable},
    {"TBLS_DATA", "All DB data received correctly.", true, WebScriptAction::getAllTables},
    {"OBJ_CREATED_OK", "Object saved correctly."},
    {"TBL_CREATED_OK", "Worksheet table created correctly."},
    {"OBJ_UPT_OK", "Object updated correctly."},
    {"OBJ_DEL_OK", "Object deleted from DB."},
    {"MISSING_PARAM", "Parsing Error: Missing parameters."},
    {"TIME_OUT", "Operation timed out, connection aborted. Check your internet connection and try again."},
};
constexpr std::string_view connectionError = "CONN_ERROR", endOfType = "_ENDTYPE\n", startOfTable = "TYPE_";

std::string textAfter(const std::string& answer, std::string_view code) {
    return answer.size() > code.size() ? answer.substr(code.size() + 1) : "";
}

void addTable(WebScriptTables& to, const std::string& text) {
    auto end = text.find(endOfType);
    if (end == text.npos) throw std::runtime_error("a table has no type");
    to.types.push_back(text.substr(0, end));
    to.jsonData.push_back(text.substr(end + endOfType.size()));
}

WebScriptTables tablesIn(const Code& code, const std::string& text) {
    WebScriptTables tables{code.query, {}, {}};
    if (code.query != WebScriptAction::getAllTables) {
        addTable(tables, text);
        return tables;
    }
    for (std::size_t at = 0; at < text.size();) {              // reads one table after the other; each ends where the next one begins
        auto next = std::min(text.find(startOfTable, at), text.size());
        if (next > at) addTable(tables, text.substr(at, next - at));
        at = next + startOfTable.size();
    }
    return tables;
}

}

void WebScriptClient::Send(WebScriptAction action, std::map<std::string, std::string> fields,
    const ActionOf<const std::string&>& answered) {
    auto& settings = ApplicationSpecific::Get();
    if (settings.LOCALIZATION_WEB_SERVICE_URL.empty()) {
        SetStatus("LOCALIZATION_WEB_SERVICE_URL is missing in Deployment.xml.");
        return answered(mStatus);
    }
    fields["action"] = nameOf(action);
    fields["ssid"] = settings.LOCALIZATION_SPREAD_SHEET_ID;
    auto start = host().clock.realNow();
    network().send({.address = settings.LOCALIZATION_WEB_SERVICE_URL, .method = "POST", .form = std::move(fields), .secondsAtMost = 300},
        ActionOf<const Reply&>(this, [this, start, answered](const Reply& reply) {
            std::ostringstream answer;
            if (reply.isFine()) answer << reply.body;
            else answer << connectionError << " Connection aborted after " << int(host().clock.realNow() - start) << " s: " << reply.error;
            Process(answer.str());
            answered(answer.str());
        }));
}

void WebScriptClient::Process(const std::string& answer) {
    if (answer.starts_with(connectionError)) return SetStatus(textAfter(answer, connectionError));
    auto code = std::ranges::find_if(
        codes, [&](auto& each) { return each.hasTables ? answer.starts_with(each.code) : answer == each.code; });
    if (code == std::end(codes)) return SetStatus("Undefined server response: \n" + answer);
    if (!code->hasTables) return SetStatus(code->status);
    WebScriptTables tables;
    try {
        tables = tablesIn(*code, textAfter(answer, code->code));
    } catch (std::exception&) {
        return SetStatus("Undefined server response: \n" + answer);
    }
    SetStatus(code->status);
    OnTables(tables);
    if (mStatus == code->status) SetStatus("The sheet has sent a table that wasn't requested. Nothing is written.");
}

void WebScriptClient::SetStatus(const std::string& status) {
    mStatus = status;
    logInfo(status);
    OnStatus(status);
}
