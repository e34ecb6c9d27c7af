namespace Fenwaith.Game;

/// <summary>
/// The way to more premium battles, for whoever has some left. Not for those who come back from a battle with others, who wait.
/// </summary>
public sealed class PlatinumButtonController : ProfilePanel, IKnown
{
    public static PlatinumButtonController? Instance => Known<PlatinumButtonController>.One;

    public required Node Button { get; init; }

    protected override void Show() => Button.IsOn = UserSettings.Instance.PlatinumBattles > 0 && !TeamPlay.BackFromTeamGame;

    public static void OnClick() => ShopPanelController.Instance?.Open(ShoppingEnum.PremiumAccount);
}
