namespace Game;

/// <summary>Brings data over from an older place. Its name is how the file remembers that it has, so it never changes.</summary>
public abstract class FacebookDataMigrator : DataAsset
{
    /// <param name="currentData">Is filled in place.</param>
    /// <param name="finished">Hears whether it has succeeded, perhaps later. If not, the next start tries again.</param>
    public abstract void TryMigrate(FacebookDataManager.FacebookDataCollection currentData, Action<bool> finished);
}
