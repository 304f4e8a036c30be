using System;

namespace Vandrel.KZ.Tools;

public static class GuidUtils
{
    public static readonly Guid LOCKED_COFFER_UUID = new("ffffffff-ffff-1fff-bf7f-7f7f7f7f7f7f");
}
