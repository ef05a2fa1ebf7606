// Speaks with the script that stands behind the makers' spreadsheet: a form is posted to it, and its answer is unpacked here.
//
//   client->Send(WebScriptAction::getTable, {{"type", "FrontEnd"}});
//
// Where the script is, and which sheet is meant, stand in Deployment.xml.
#pragma once
#include "engine/system/Network.h"
#include "game/kernel/VelmoSingleton.h"

ENUM(WebScriptAction, createObject, createTable, getObjects, getTable, getAllTables, updateObjects, deleteObjects)

struct WebScriptTables {                       // of an answer that brings any
    WebScriptAction query;
    std::vector<std::string> types, jsonData;  // one of each for every table
};

class WebScriptClient : public VelmoSingleton<WebScriptClient> {
public:
    void Send(WebScriptAction, std::map<std::string, std::string> fields);
    void Process(const std::string& answer);

    Event<const WebScriptTables&> OnTables;    // of any request's answer
    Event<std::string> OnStatus;
    const std::string& Status() const { return mStatus; }      // how the last request went
    void Say(const std::string& status);       // for who took a table: what came of it

private:
    std::string mStatus;
    DESCRIBED(WebScriptClient);
};
