#include "server/account.h"

template const wire::Fields& wire::FieldsOf<Account>();
