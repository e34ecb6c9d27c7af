using Keys = Fenwaith.Net.ProfileKeys;

namespace Fenwaith.Game;

/// <summary>Premium pays more coins for battles. Players have it until a certain time, or for a number of battles.</summary>
public sealed class PremiumAccount(ProfileStore store)
{
    private const string PastDate = "2000-01-01 00:00"; // stored if there is no time-limited account

    /// <summary>An account with less time left than this counts as expired, because it would run out during the next battle.</summary>
    private static readonly TimeSpan _minRemainingTime = TimeSpan.FromMinutes(1);

    /// <summary>Whether the player has a time-limited account.</summary>
    public bool IsActive
    {
        get => store.ReadBool(Keys.IsPremiumKey, defaultValue: false);
        set => store.WriteBool(Keys.IsPremiumKey, value);
    }
    public string StartText { get => store.ReadString(Keys.PremiumStart, PastDate); set => store.WriteString(Keys.PremiumStart, value); }
    public string EndText { get => store.ReadString(Keys.PremiumEnd, PastDate); set => store.WriteString(Keys.PremiumEnd, value); }

    /// <summary>Number of battles that the player has bought with premium. Each battle uses up one.</summary>
    public int Battles
    {
        get => store.ReadInt(Keys.PremiumBattles, 0, min: 0, UserSettings.MaxTotal);
        set => store.WriteInt(Keys.PremiumBattles, value);
    }

    public bool AppliesToNextBattle => IsActive || Battles > 0;

    /// <summary>The time left, which is negative if the account has expired. Null if the player has no time-limited account.</summary>
    public TimeSpan? RemainingTime
    {
        get
        {
            if (!IsActive) return null;
            if (DateTime.TryParse(EndText, CultureInfo.InvariantCulture, out var endTime)) return endTime - Clock.Local - _minRemainingTime;
            LogOnce.Error($"refresh platinum account: date start: {StartText} date end: {EndText}");
            return null;
        }
    }

    /// <summary>Ends the time-limited account if its time is up.</summary>
    /// <returns>Whether the account has ended.</returns>
    public bool TryEnd()
    {
        var hasExpired = RemainingTime < TimeSpan.Zero; // false if there is no account
        if (hasExpired) End();
        return hasExpired;
    }

    public void End()
    {
        IsActive = false;
        StartText = PastDate;
        EndText = PastDate;
    }
}
