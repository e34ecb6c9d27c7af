namespace Fenwaith.Game;

/// <summary>Sells more premium battles to players who have some left, but not while a platoon or clan is waiting for them.</summary>
public sealed class PlatinumButtonController : ProfilePanel, IRegistered
{
    public static PlatinumButtonController? Instance => Registry<PlatinumButtonController>.NewestComponent;

    public required Node Button { get; init; }

    protected override void ShowValues() => Button.IsOn = UserSettings.Instance.Premium.Battles > 0 && !TeamPlay.HasReturnedFromTeamBattle;

    public static void OnClick() => ShopPanelController.Instance?.Open(ShopTab.PremiumAccount);
}
