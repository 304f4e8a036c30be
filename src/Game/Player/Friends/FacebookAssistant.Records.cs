namespace Game;

/// <summary>What is kept of friends and their requests.</summary>
public partial class FacebookAssistant
{
    /// <summary>Who has been asked today, by the kind of request.</summary>
    public Dictionary<string, HashSet<string>> SentRequests { get; } = [];

    public void ClearExcludeLists() => SentRequests.Clear();

    public class FacebookFriendData
    {
        public string? FacebookId;
        public string? Name;
        public string? FirstName;
        public string? ProfilePhoto;
        public bool Installed;

        /// <summary>The public share of the friend's <see cref="UserData"/>, once it has been fetched.</summary>
        public IPlayerProfile? Profile;

        public Guid VandrelId;
        public string? Gender;
        public int maxLev;
        public int medalPos;
        public int styleCount;
    }

    public class Request
    {
        public string? Name;
        public string? InvitedFriendFBId;
        public string? RequestId;
        public string? Message;
        public string? Data;
        public RewardType RewardType;
        public DateTime CreatedTime;
    }
}
