namespace Fenwaith.Game;

/// <summary>The bottom panel of the main menu, with the selected vehicle, its five upgrades and the Play button.</summary>
public class HangarBottomPanel : FramePanel, IRegistered
{
    public override MainMenuPanelsSide Side => MainMenuPanelsSide.Bottom;
    public required Label TankName { get; init; }
    public required TierView TankTier { get; init; }
    public required PlatinumIndicator PremiumBattles { get; init; }
    public required IReadOnlyList<UpgradeCard> Cards { get; init; }

    protected override void ShowValues()
    {
        var settings = UserSettings.Instance;
        var vehicle = Tanks.Get(settings.SelectedTankId);
        var tankId = vehicle.Id;
        var cannonId = settings.OwnedVehicles.GetCannonId(tankId);
        TankName.Text = vehicle.Name;
        TankTier.Show(vehicle.Tier);
        foreach (var card in Cards)
        {
            var isMissing = card.Kind == TankUpgradeEnum.Weapon && cannonId <= 0;
            card.Show(isMissing ? null : UpgradableItem.Load(card.Kind, tankId, cannonId));
        }
        PremiumBattles.ShowBattles(settings.Premium.Battles);
    }

    public UpgradeCard GetCard(TankUpgradeEnum kind) => Cards.First(card => card.Kind == kind);
    public static void OnClickVehicle() => PanelSelectorInfouUI.Instance?.ShowInGarage(UserSettings.Instance.SelectedTankId);

    public override void OnFrame()
    {
        base.OnFrame();
        if (IsShown && UserSettings.Instance.ControllerButtons.IsDown(ControllerAction.Play)) BattleLauncher.StartNextBattle();
    }
}
