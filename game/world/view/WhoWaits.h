// Who waits for the hero at the end of this part of the story: themselves without a cape, or its villain. The radar shows their face, and
// so does the bar that fills until then.
#pragma once
#include "game/Game.h"
#include "game/MissionsEngine/MissionEvents.h"
#include "game/nas/EventClass.h"

std::string SignOfKind(EventClass, MissionEventType);          // what the drawings of such events are called: "Rescue", "AlterEgo", "Story"
Ref<Object> FaceOfWhoWaits(MissionEventType);                  // a template; none for any other event, or when nobody waits
void ShowFace(Ref<Object> face, Ref<Object> frame, float size);                // in the middle of it
