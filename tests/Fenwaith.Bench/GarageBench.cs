using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Measures the frame times in the menu and on each page of the garage, including the frames in which the page opens.</summary>
public sealed class GarageBench : Bench
{
    private static readonly FrameTimeWindow _window = new(hasNoFrameLimit: true);

    public override void Run(Report report)
    {
        using var game = GameHost.Start(new GameOptions { Platform = _window, Seed = 1, Assemblies = GameAssemblies.Content });
        var settings = UserSettings.Instance;
        settings.IsSelectVoiceLanguage = true;
        UserManager.Instance.Wallet.SetStartBalance(1_000_000, 0);
        new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
        settings.daoManager.SavePreferencNow();
        Scenes.Root.Add(new Node("Visitor") { new PageOpener { Report = report } });
        game.Run();
    }

    /// <summary>Opens the pages of the garage one after another, and reports their frame times.</summary>
    private sealed class PageOpener : Component
    {
        private const double WarmUpSeconds = 4, SecondsPerPage = 2;

        public required Report Report { get; init; }

        private static readonly (string Name, Action OpenPage)[] _pageActions =
        [
            ("garages", static () => TankSelectorController.Instance!.Open()),
            ("vehicle", static () => TankSelectorController.Instance!.OpenGarage(GarageEnum.d02)),
            ("next-vehicle", static () => PanelSelectorInfouUI.Instance!.SwitchVehicle(1)),
            ("showroom", static () => TankViewerControlleruUI.Instance!.ShowTank(Tanks.Seth.GetTankID())),
            ("cannons", static () => UpgradeuUI.Instance!.Open(TankUpgradeEnum.Weapon)),
            ("armour", static () => UpgradeuUI.Instance!.Open(TankUpgradeEnum.Shield)),
            ("boosters", static () => BoosterSlotPaneluUI.Instance!.Open(SlotId.slot01)),
            ("comparison", static () => VehicleInfoDynauUI.Instance!.Open()),
        ];

        public override void OnStarted() => Begin(VisitPages());

        private IEnumerator<Wait> VisitPages()
        {
            Scenes.LoadOnTop(AppConstant.SceneMainMenu); // keeps the current scene, because it contains this component
            yield return Wait.ForSeconds(WarmUpSeconds);
            _window.TakeFrameTimes();
            yield return Wait.ForSeconds(SecondsPerPage);
            Report.AddPercentiles("menu", _window.TakeFrameTimes(), "ms");
            foreach (var (name, openPage) in _pageActions)
            {
                openPage();
                yield return Wait.ForSeconds(SecondsPerPage);
                Report.AddPercentiles(name, _window.TakeFrameTimes(), "ms");
            }
            App.Quit();
        }
    }
}
