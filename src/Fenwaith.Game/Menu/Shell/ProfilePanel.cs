namespace Fenwaith.Game;

/// <summary>Base class for panels that show part of the player's profile. They refresh themselves whenever the profile changes.</summary>
public abstract class ProfilePanel : Panel
{
    private (long, int, bool) _shownProfileState = (-1, 0, false);

    private static (long, int, bool) ProfileState =>
        (UserSettings.Instance.Store.ChangeCount, UserManager.Instance.Wallet.ReservedCoins, UserManager.Instance.Rewards.HasPendingReward);

    public override void OnFrame()
    {
        if (_shownProfileState != ProfileState) Refresh();
    }

    /// <summary>Refreshes the panel immediately, instead of in the next frame.</summary>
    public void Refresh()
    {
        ShowValues();
        _shownProfileState = ProfileState; // set last, because ShowValues may change the profile
    }

    protected abstract void ShowValues();
}

/// <summary>Base class for panels of the user interface that can be closed.</summary>
public abstract class Panel : Component
{
    public static void Activate(Node? node) => SceneNodeUtils.Activate(node);
    public static void DeActivate(Node? node) => SceneNodeUtils.DeActivate(node);

    public virtual void OnClickBackButton() => DeActivate(Node);
}

/// <summary>Shows the player's coins and gold on pages where they can be spent.</summary>
public sealed class WalletView : ProfilePanel
{
    public required Label CoinsLabel { get; init; }
    public required Label GoldsLabel { get; init; }

    protected override void ShowValues()
    {
        var rewards = UserManager.Instance.Rewards;
        CoinsLabel.Text = NumberFormatter.FormatPrice(rewards.ShownCoins);
        GoldsLabel.Text = NumberFormatter.FormatPrice(rewards.ShownGold);
    }
}
