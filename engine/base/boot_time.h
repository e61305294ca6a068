// Real time that also passes while the computer sleeps.
#pragma once

double SecondsSinceBoot();
