#pragma once

void tellWhenItOpens(int function); // of the table of unlocks: at which level of the castle
