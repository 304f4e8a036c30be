using System;

namespace Vandrel.KZ.Tools;

public static class EnumUtils
{
    public static T Parse<T>(string value, bool ignoreCase = true) where T : struct, Enum => Enum.Parse<T>(value, ignoreCase);
}
