namespace Fenwaith.Game;

/// <summary>Shows a part of the player's profile. It looks again whenever something there has changed, so nobody has to tell it.</summary>
public abstract class ProfilePanel : Panel
{
    private (long, int, bool) _shown = (-1, 0, false);

    private static (long, int, bool) Changes =>
        (UserSettings.Instance.daoManager.Changes, UserManager.Instance.CoinsAside, Rewards.IsUntold);

    public override void Frame()
    {
        if (_shown != Changes) Refresh();
    }

    /// <summary>At once, for whoever can't wait for the next frame.</summary>
    public void Refresh()
    {
        Show();
        _shown = Changes; // read last: what it writes itself is no news
    }

    protected abstract void Show();
}
