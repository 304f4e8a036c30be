using System;
using Vandrel.KZ.Mediator.Utils;
using Vandrel.KZ.Tools;

namespace Vandrel.KZ.General.Traits;

/// <summary>The methods that the game's trait bindings call. A trait that is not declared, or has another type, throws.</summary>
public static class ApiTraitsHelper
{
    private static TraitsController? controller;

    static ApiTraitsHelper() => SdkHelper.Ended += () => controller = null;

    public static long Version => ControllerIfInitialized("get traits version")?.Version ?? 0;

    public static void Inject(TraitsController controller) => ApiTraitsHelper.controller = controller;

    public static void SetLong(string path, long? value) => Set(path, new Int64Variable(value));

    public static void SetInt(string path, int? value) => SetLong(path, value);

    public static void SetDouble(string path, double? value) => Set(path, new Float64Variable(value));

    public static void SetBool(string path, bool? value) => Set(path, new BoolVariable(value));

    public static void SetDateTime(string path, DateTime? value) => Set(path, new DateTimeVariable(value));

    public static void SetString(string path, string? value) => Set(path, new StringVariable(value));

    public static long? GetLong(string path) => ControllerIfInitialized("get trait")?.GetIntTrait(path);

    public static int? GetInt(string path) => unchecked((int?)GetLong(path));

    public static double? GetDouble(string path) => ControllerIfInitialized("get trait")?.GetDoubleTrait(path);

    public static string? GetString(string path) => ControllerIfInitialized("get trait")?.GetStringTrait(path);

    public static bool? GetBool(string path) => ControllerIfInitialized("get trait")?.GetBoolTrait(path);

    public static DateTime? GetDateTime(string path) => ControllerIfInitialized("get trait")?.GetDateTimeTrait(path);

    public static void Flush() => ControllerIfInitialized("flush traits")?.Flush();

    public static void ResetUserTraits() => ControllerIfInitialized("reset traits")?.ResetUserTraits();

    private static void Set(string path, IGenericVariable value) => ControllerIfInitialized("set trait")?.SetTrait(path, value, UpdateTraitType.OverrideIfExists);

    private static TraitsController? ControllerIfInitialized(string action) => SdkStateChecker.CheckInitComplete(action) ? controller : null;
}
