namespace Fenwaith.Game;

/// <summary>Base class for panels that show part of the player's profile. They refresh themselves whenever the profile changes.</summary>
public abstract class ProfilePanel : Panel
{
    private (long, int, bool) _shownChanges = (-1, 0, false);

    private static (long, int, bool) Changes =>
        (UserSettings.Instance.daoManager.ChangeCount, UserManager.Instance.ReservedCoins, Rewards.HasPendingReward);

    public override void Frame()
    {
        if (_shownChanges != Changes) Refresh();
    }

    /// <summary>Refreshes the panel immediately, instead of in the next frame.</summary>
    public void Refresh()
    {
        Show();
        _shownChanges = Changes; // set last, because Show may change the profile itself
    }

    protected abstract void Show();
}
