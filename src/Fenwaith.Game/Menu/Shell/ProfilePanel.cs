namespace Fenwaith.Game;

/// <summary>
/// A panel that shows a part of the player's profile. It refreshes itself whenever the profile changes, so changes needn't be reported to
/// it.
/// </summary>
public abstract class ProfilePanel : Panel
{
    private (long, int, bool) _shownChanges = (-1, 0, false);

    private static (long, int, bool) Changes =>
        (UserSettings.Instance.daoManager.ChangeCount, UserManager.Instance.ReservedCoins, Rewards.HasPendingReward);

    public override void Frame()
    {
        if (_shownChanges != Changes) Refresh();
    }

    /// <summary>Refreshes the panel now instead of in the next frame.</summary>
    public void Refresh()
    {
        Show();
        _shownChanges = Changes; // read last, because Show may change the profile itself
    }

    protected abstract void Show();
}
