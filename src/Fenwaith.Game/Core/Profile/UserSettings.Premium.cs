using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>The premium account, adverts, and the news that the player has already seen.</summary>
public sealed partial class UserSettings
{
    /// <summary>Stored as the start and the end of the premium account if there is none.</summary>
    private const string PastDate = "2000-01-01 00:00";

    public bool IsPlatinum { get => GetBool(Keys.IsPlatinumKey); set => Set(Keys.IsPlatinumKey, value); }
    public string StartPlatinum { get => GetString(Keys.StartPlatinum, PastDate); set => Set(Keys.StartPlatinum, value); }
    public string EndPlatinum { get => GetString(Keys.EndPlatinum, PastDate); set => Set(Keys.EndPlatinum, value); }

    /// <summary>Number of battles for which the player still gets the benefits of a premium account.</summary>
    public int PlatinumBattles { get => GetInt(Keys.PlatinumBattles, min: 0, max: MaxTotal); set => Set(Keys.PlatinumBattles, value); }

    public void EndPlatinumAccount()
    {
        IsPlatinum = false;
        StartPlatinum = PastDate;
        EndPlatinum = PastDate;
    }

    // Adverts, and what the player has done for the game
    public int CanShowComm { get => GetInt(Keys.CanShowCommKey); set => Set(Keys.CanShowCommKey, value); }
    public int FirstShowComm { get => GetInt(Keys.FirstShowCommKey); set => Set(Keys.FirstShowCommKey, value); }
    public bool CommercialTapped { get => GetBool(Keys.CommercialTapped); set => Set(Keys.CommercialTapped, value); }
    public bool IsFacebookLiked { get => GetBool(Keys.IsFacebookLikedKey); set => Set(Keys.IsFacebookLikedKey, value); }
    public bool IsAppRated { get => GetBool(Keys.IsAppRatedKey); set => Set(Keys.IsAppRatedKey, value); }

    // The last news, bonus and message that the player has received
    public int LastNewsDateHour { get => GetInt(Keys.LastNewsDateHour); set => Set(Keys.LastNewsDateHour, value); }
    public int LastBonusDateHour { get => GetInt(Keys.LastBonusDateHour); set => Set(Keys.LastBonusDateHour, value); }
    public int LastBackendMessageId { get => GetInt(Keys.LastBackendMessageId); set => Set(Keys.LastBackendMessageId, value); }
}
