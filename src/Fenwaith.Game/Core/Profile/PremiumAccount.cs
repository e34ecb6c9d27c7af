namespace Fenwaith.Game;

/// <summary>The player's premium account, which ends at a certain time.</summary>
internal sealed class PremiumAccount(UserSettings settings)
{
    /// <summary>An account with less time left than this counts as expired, because it would run out during the next battle.</summary>
    private static readonly TimeSpan _minRemainingTime = TimeSpan.FromMinutes(1);

    /// <summary>The time left, which is negative if the account has expired. Null if the player has no premium account.</summary>
    public TimeSpan? RemainingTime
    {
        get
        {
            if (!settings.IsPlatinum) return null;
            if (DateTime.TryParse(settings.EndPlatinum, CultureInfo.InvariantCulture, out var endTime))
                return endTime - Clock.Local - _minRemainingTime;
            LogOnce.Error($"refresh platinum account: date start: {settings.StartPlatinum} date end: {settings.EndPlatinum}");
            return null;
        }
    }

    /// <summary>Ends the account if its time is up.</summary>
    /// <returns>Whether the account has ended.</returns>
    public bool TryEnd()
    {
        if (RemainingTime is not { } remainingTime || remainingTime >= TimeSpan.Zero) return false;
        settings.EndPlatinumAccount();
        return true;
    }
}
