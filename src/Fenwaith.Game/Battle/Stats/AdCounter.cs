namespace Fenwaith.Game;

/// <summary>Counts a battle towards the next advertisement, which is shown after a number of battles that the server has set.</summary>
internal sealed class AdCounter(UserSettings profile)
{
    /// <summary>Name of the setting, as determined by the server.</summary>
    private const string BattlesPerAdSetting = "reklamaCountBattle";

    private bool _isBattleCounted;

    /// <summary>Counts the current battle. Further calls do nothing.</summary>
    public void CountBattle()
    {
        if (_isBattleCounted) return;
        _isBattleCounted = true;
        var battlesPerAd = Preferences.GetInteger(BattlesPerAdSetting);
        var areAdsEnabled = battlesPerAd >= 1;
        if (!areAdsEnabled || profile.IsAdvertDue) return;
        profile.BattlesSinceAdvert++;
        if (profile.BattlesSinceAdvert < battlesPerAd) return;
        profile.IsAdvertDue = true;
        profile.BattlesSinceAdvert = 0;
    }
}
