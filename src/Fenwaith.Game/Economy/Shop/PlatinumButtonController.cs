namespace Fenwaith.Game;

/// <summary>
/// Button for buying more premium battles, for players who have some left. Hidden after a battle with a platoon or a clan, because the
/// teammates are waiting.
/// </summary>
public sealed class PlatinumButtonController : ProfilePanel, IRegistered
{
    public static PlatinumButtonController? Instance => Registry<PlatinumButtonController>.NewestComponent;

    public required Node Button { get; init; }

    protected override void ShowValues() => Button.IsOn = UserSettings.Instance.PlatinumBattles > 0 && !TeamPlay.BackFromTeamGame;

    public static void OnClick() => ShopPanelController.Instance?.Open(ShoppingEnum.PremiumAccount);
}
