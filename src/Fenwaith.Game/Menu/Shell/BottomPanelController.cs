namespace Fenwaith.Game;

/// <summary>The chosen vehicle with its five upgrades, and the way into battle, at the bottom of the menu.</summary>
public sealed class BottomPanelController : FramePanel, IKnown
{
    public static BottomPanelController? Instance => Known<BottomPanelController>.One;

    public required Label TankName { get; init; }
    public required TierView TankTier { get; init; }
    public required PlatinumIndicator PremiumBattles { get; init; }

    // Cannon, rockets, shield, engine, sensors
    public required UpgradeButtonsuUI firePower { get; init; }
    public required UpgradeButtonsuUI protection { get; init; }
    public required UpgradeButtonsuUI crew { get; init; }
    public required UpgradeButtonsuUI mobility { get; init; }
    public required UpgradeButtonsuUI viewRange { get; init; }

    public void RefreshMenu() => Refresh();

    protected override void Show()
    {
        var tank = TankManager.Instance.GetTank(UserSettings.Instance.SelectedTankId);
        var tankId = tank.GetTankID();
        var cannonId = TankManager.Instance.GetCannonId(tankId);
        TankName.Text = tank.Name;
        TankTier.Show(tank.Tier);
        firePower.SetProgres(cannonId > 0 ? Subject(TankUpgradeEnum.Weapon) : null);
        protection.SetProgres(Subject(TankUpgradeEnum.Missiles));
        crew.SetProgres(Subject(TankUpgradeEnum.Shield));
        mobility.SetProgres(Subject(TankUpgradeEnum.Engine));
        viewRange.SetProgres(Subject(TankUpgradeEnum.Range));
        PremiumBattles.RefreshBattles();

        UpgradeSubject Subject(TankUpgradeEnum kind) => new(kind, tankId, cannonId);
    }

    /// <summary>On the card of what has just reached the end of a stage.</summary>
    public void PlayParticleBurst(TankUpgradeEnum upgrade) => (upgrade switch
    {
        TankUpgradeEnum.Weapon => firePower,
        TankUpgradeEnum.Missiles => protection,
        TankUpgradeEnum.Shield => crew,
        TankUpgradeEnum.Engine => mobility,
        _ => viewRange,
    }).particleBurst.Play();

    /// <summary>The garage, before the chosen vehicle.</summary>
    public static void OnClickVehicle() => PanelSelectorInfouUI.Instance?.ShowAt(UserSettings.Instance.SelectedTankId);

    public override void Frame()
    {
        base.Frame();
        if (ShowNow && UserSettings.Instance.GetBlasterKey(UserSettings.Instance.PlayButton)) OnClickPlayButton();
    }

    /// <summary>Into the next battle, or why not.</summary>
    public void OnClickPlayButton()
    {
        TankManager.Instance.TankUpgradeControl();
        WeaponManager.Instance.WeaponUpgradeControl();
        UserSettings.Instance.daoManager.SavePreferencNow();
        var tankId = UserSettings.Instance.SelectedTankId;
        BackEndManager.Instance?.UploadTankUpgrades(tankId);
        if (BackEndManager.TellWhyNotHere()) return;
        if (new TankUpgrades(tankId).WeaponPrimaryID < 1) WindowManager.ShowWindowSystemMessage()?.ShowDroneWithoutWeapon();
        else GoPlay();
    }

    /// <summary>Alone, without a platoon or a war.</summary>
    public static void GoPlay()
    {
        TeamPlay.LeaveWar();
        PlatoonController.GoAlone();
        GameNetwork.DisconnectFromServer(); // leaves the room that everybody in the menu shares, or the way there
        AppManager.IsTutorialActive = false;
        AppManager.LoadLobbyScene();
    }

    /// <summary>Alone, on the jungle map.</summary>
    public static void StartTutorial()
    {
        UserSettings.Instance.IsTutorialFinished = true;
        AppManager.IsTutorialActive = true;
        PlatoonController.GoAlone();
        GameNetwork.DisconnectFromServer();
        GameConfig.PrepareTutorialSceneForLoading();
        GameNetwork.IsOfflineGame = true;
        AppManager.LoadLoadingSceneTutorial();
    }
}
