// Nobody has touched anything for a minute: what only decorates rests, so that nothing has to be drawn, which spares batteries.
#pragma once

namespace engine {

bool isNobodyThere();

}
