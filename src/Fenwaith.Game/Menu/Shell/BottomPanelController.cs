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
        var vehicle = TankManager.Instance.GetTank(UserSettings.Instance.SelectedTankId);
        var tankId = vehicle.GetTankID();
        var cannonId = TankManager.Instance.GetCannonId(tankId);
        TankName.Text = vehicle.Name;
        TankTier.Show(vehicle.Tier);
        firePower.SetProgres(cannonId > 0 ? CreateUpgrade(TankUpgradeEnum.Weapon) : null);
        protection.SetProgres(CreateUpgrade(TankUpgradeEnum.Missiles));
        crew.SetProgres(CreateUpgrade(TankUpgradeEnum.Shield));
        mobility.SetProgres(CreateUpgrade(TankUpgradeEnum.Engine));
        viewRange.SetProgres(CreateUpgrade(TankUpgradeEnum.Range));
        PremiumBattles.RefreshBattles();

        UpgradableItem CreateUpgrade(TankUpgradeEnum upgradeKind) => new(upgradeKind, tankId, cannonId);
    }

    /// <summary>Plays an effect on the card of an upgrade that has just completed a stage.</summary>
    public void PlayParticleBurst(TankUpgradeEnum upgrade) => (upgrade switch
    {
        TankUpgradeEnum.Weapon => firePower,
        TankUpgradeEnum.Missiles => protection,
        TankUpgradeEnum.Shield => crew,
        TankUpgradeEnum.Engine => mobility,
        _ => viewRange,
    }).particleBurst.Play();

    /// <summary>Opens the garage and shows the selected vehicle there.</summary>
    public static void OnClickVehicle() => PanelSelectorInfouUI.Instance?.ShowInGarage(UserSettings.Instance.SelectedTankId);

    public override void OnFrame()
    {
        base.OnFrame();
        if (ShowNow && UserSettings.Instance.GetBlasterKey(UserSettings.Instance.PlayButton)) OnClickPlayButton();
    }

    /// <summary>Starts the next battle, or tells the player why that isn't possible.</summary>
    public void OnClickPlayButton()
    {
        TankManager.Instance.TankUpgradeControl();
        WeaponManager.Instance.WeaponUpgradeControl();
        UserSettings.Instance.daoManager.SavePreferencNow();
        var tankId = UserSettings.Instance.SelectedTankId;
        BackEndManager.Instance?.UploadTankUpgrades(tankId);
        if (BackEndManager.WarnIfCannotPlay()) return;
        if (new TankUpgrades(tankId).WeaponPrimaryID < 1) WindowManager.ShowWindowSystemMessage()?.ShowDroneWithoutWeapon();
        else GoPlay();
    }

    /// <summary>Starts a battle for this player alone, after leaving any platoon or clan war.</summary>
    public static void GoPlay()
    {
        TeamPlay.ClearWar();
        PlatoonController.LeaveForSoloBattle();
        GameNetwork.DisconnectFromServer(); // leaves the lobby room, or cancels the attempt to join it
        AppManager.IsTutorialActive = false;
        AppManager.LoadLobbyScene();
    }

    /// <summary>Starts the tutorial, an offline battle on the jungle map.</summary>
    public static void StartTutorial()
    {
        UserSettings.Instance.IsTutorialFinished = true;
        AppManager.IsTutorialActive = true;
        PlatoonController.LeaveForSoloBattle();
        GameNetwork.DisconnectFromServer();
        GameConfig.PrepareTutorialSceneForLoading();
        GameNetwork.IsOfflineGame = true;
        AppManager.LoadLoadingSceneTutorial();
    }
}
