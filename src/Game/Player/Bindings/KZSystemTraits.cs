using Vandrel.KZ.General.Traits;

namespace Vandrel.KZ;

/// <summary>The SDK's own traits that the game can set.</summary>
public static class KZSystemTraits
{
    public static class GlimmerholdExtensions
    {
        public static long? TotalFriends
        {
            get => ApiTraitsHelper.GetLong("$Profile.TotalFriends");
            set => ApiTraitsHelper.SetLong("$Profile.TotalFriends", value);
        }

        public static string? Gender
        {
            get => ApiTraitsHelper.GetString("$Profile.Gender");
            set => ApiTraitsHelper.SetString("$Profile.Gender", value);
        }

        public static string? Country
        {
            get => ApiTraitsHelper.GetString("$Device.Country");
            set => ApiTraitsHelper.SetString("$Device.Country", value);
        }
    }
}
