namespace Fenwaith.Game;

/// <summary>Ends what has a deadline in the player's profile, while the menu is open.</summary>
internal sealed class ProfileDeadlines(UserSettings profile)
{
    private const double PremiumCheckSeconds = 1;
    private const int UpgradeDelayFrames = 3;

    /// <summary>Waits a few frames, in which the menu's cards complete the selected vehicle's upgrades with an effect.</summary>
    public IEnumerator<Wait> CompleteUpgrades()
    {
        yield return Wait.ForFrames(UpgradeDelayFrames);
        profile.OwnedVehicles.CompleteUpgrades();
        profile.OwnedWeapons.CompleteUpgrades();
    }

    public IEnumerator<Wait> WatchPremiumAccount(ProfileUploads uploads)
    {
        while (true)
        {
            if (profile.Premium.TryEnd()) uploads.Backup();
            yield return Wait.ForSeconds(PremiumCheckSeconds);
        }
    }
}
