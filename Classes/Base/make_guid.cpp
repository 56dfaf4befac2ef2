/*
 * Takes a random UUID from libuuid and writes it as text.
 */
#include "Base/make_guid.h"

#include <uuid/uuid.h>

std::string make_guid::getGuid()
{
    uuid_t id;
    uuid_generate_random(id);
    char text[UUID_STR_LEN];
    uuid_unparse_lower(id, text);
    return text;
}
