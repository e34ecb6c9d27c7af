namespace Fenwaith.Game;

/// <summary>The bottom panel of the main menu, with the selected vehicle, its five upgrades and the Play button.</summary>
public sealed class BottomPanelController : FramePanel, IRegistered
{
    public static BottomPanelController? Instance => Registry<BottomPanelController>.NewestComponent;

    public required Label TankName { get; init; }
    public required TierView TankTier { get; init; }
    public required PlatinumIndicator PremiumBattles { get; init; }

    // These names don't match the upgrades, which are, in this order: cannon, rockets, shield, engine and sensors.
    public required UpgradeButtonsuUI firePower { get; init; }
    public required UpgradeButtonsuUI protection { get; init; }
    public required UpgradeButtonsuUI crew { get; init; }
    public required UpgradeButtonsuUI mobility { get; init; }
    public required UpgradeButtonsuUI viewRange { get; init; }

    public void RefreshMenu() => Refresh();

    protected override void Show()
    {
        var vehicle = Tanks.Get(UserSettings.Instance.SelectedTankId);
        var tankId = vehicle.GetTankID();
        var cannonId = UserSettings.Instance.OwnedVehicles.GetCannonId(tankId);
        TankName.Text = vehicle.Name;
        TankTier.Show(vehicle.Tier);
        firePower.SetProgres(cannonId > 0 ? CreateUpgrade(TankUpgradeEnum.Weapon) : null);
        protection.SetProgres(CreateUpgrade(TankUpgradeEnum.Missiles));
        crew.SetProgres(CreateUpgrade(TankUpgradeEnum.Shield));
        mobility.SetProgres(CreateUpgrade(TankUpgradeEnum.Engine));
        viewRange.SetProgres(CreateUpgrade(TankUpgradeEnum.Range));
        PremiumBattles.ShowBattles(UserSettings.Instance.PlatinumBattles);

        UpgradableItem CreateUpgrade(TankUpgradeEnum upgradeKind) => UpgradableItem.Load(upgradeKind, tankId, cannonId);
    }

    /// <summary>Plays an effect on the card of an upgrade that has just completed a stage.</summary>
    public void PlayParticleBurst(TankUpgradeEnum upgrade)
    {
        var card = upgrade switch
        {
            TankUpgradeEnum.Weapon => firePower,
            TankUpgradeEnum.Missiles => protection,
            TankUpgradeEnum.Shield => crew,
            TankUpgradeEnum.Engine => mobility,
            _ => viewRange,
        };
        card.particleBurst.Play();
    }

    /// <summary>Opens the garage and shows the selected vehicle there.</summary>
    public static void OnClickVehicle() => PanelSelectorInfouUI.Instance?.ShowInGarage(UserSettings.Instance.SelectedTankId);

    public override void OnFrame()
    {
        base.OnFrame();
        if (ShowNow && UserSettings.Instance.GetBlasterKey(UserSettings.Instance.PlayButton)) OnClickPlayButton();
    }

    public void OnClickPlayButton() => BattleLauncher.StartNextBattle();
    public static void GoPlay() => BattleLauncher.StartSoloBattle();
    public static void StartTutorial() => BattleLauncher.StartTutorial();
}
