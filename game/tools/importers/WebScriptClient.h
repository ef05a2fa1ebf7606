// Exchanges data with the online spreadsheet that contains the game's texts: posts forms to the spreadsheet's web script, and parses the
// answers.
//
//   client->Send(WebScriptAction::getTable, {{"type", "FrontEnd"}});
//
// The script's address and the id of the spreadsheet are in Deployment.xml.
#pragma once
#include "engine/system/Network.h"
#include "game/kernel/VelmoSingleton.h"

ENUM(WebScriptAction, createObject, createTable, getObjects, getTable, getAllTables, updateObjects, deleteObjects)

struct WebScriptTables {                       // the tables in an answer
    WebScriptAction query;
    std::vector<std::string> types, jsonData;  // names and contents of the tables, in the same order
};

class WebScriptClient : public VelmoSingleton<WebScriptClient> {
public:
    // Calls `answered` with the script's answer. Without an answer, its text is the reason.
    void Send(WebScriptAction, std::map<std::string, std::string> fields, const ActionOf<const std::string&>& answered = {});
    void Process(const std::string& answer);

    Event<const WebScriptTables&> OnTables;    // raised for each answer that has tables
    Event<std::string> OnStatus;
    const std::string& Status() const { return mStatus; }      // progress or result of the last request
    void SetStatus(const std::string& status); // sets the text that Status() returns; importers call this, too

private:
    std::string mStatus;
    DESCRIBED(WebScriptClient);
};
