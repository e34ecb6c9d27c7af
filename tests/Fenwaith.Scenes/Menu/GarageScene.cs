using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Operates the garage with mouse and keyboard: selects, buys, compares, upgrades and tests vehicles and weapons.</summary>
public class GarageScene : VisualScene
{
    private readonly Hand _hand = new();

    public override Node Build() => new("Menu") { _hand, Hangar.Build(), MainMenuScreen.Build() };

    public override IEnumerator<Wait> Play()
    {
        UserSettings.Instance.PlayerName = "Alexey_K";
        UserManager.Instance.SetStartBalance(248600, 1340);
        new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
        MenuManager.Instance!.ShowMenu();
        yield return Wait.Seconds(2);
        yield return Photograph("menu");

        TankSelectorController.Instance!.ShowPanel();
        yield return Wait.Seconds(1);
        yield return Photograph("garages");
        yield return _hand.Click(Scenes.Find(Words.SteelGarage.Name)!);
        yield return Wait.Seconds(1.5);
        yield return Photograph("steel");
        for (var i = 0; i < 5; i++) yield return _hand.Press(Key.Right);
        yield return Wait.Seconds(2);
        yield return Photograph("locked");
        yield return _hand.Press(Key.Escape);
        yield return Wait.Seconds(0.5);
        yield return _hand.Press(Key.Escape);
        yield return Wait.Seconds(0.5);

        PanelSelectorInfouUI.Instance!.ShowInGarage(Tanks.Hawker.GetTankID());
        yield return Wait.Seconds(1.5);
        yield return Photograph("buy");
        yield return _hand.Press(Key.Enter);
        yield return Wait.Seconds(2.2);
        yield return Photograph("bought");
        TankViewerControlleruUI.Instance!.OnClickScreenShot();
        yield return Wait.Seconds(0.3);
        yield return Photograph("picture-saved");
        yield return Wait.Seconds(1); // a window that opens by itself ignores Enter for a moment
        yield return _hand.Press(Key.Enter);
        yield return Wait.Seconds(1);
        yield return Photograph("selected");

        UpgradeuUI.Instance!.Open(TankUpgradeEnum.Weapon);
        yield return Wait.Seconds(1.5);
        yield return Photograph("cannon");
        yield return _hand.Press(Key.Enter);
        yield return Wait.Seconds(0.5);
        yield return Photograph("running");
        foreach (var kind in new[] { TankUpgradeEnum.Missiles, TankUpgradeEnum.Shield, TankUpgradeEnum.Engine, TankUpgradeEnum.Range })
        {
            UpgradeuUI.Instance.Open(kind);
            yield return Wait.Seconds(1.5);
            yield return Photograph(kind.ToString());
        }
        UpgradeuUI.Instance.Open(TankUpgradeEnum.Shield);
        yield return Wait.Seconds(0.5);
        while (Shield().Level < UpgradableItem.LevelsPerStage - 1 && Shield().TryStart())
            Shield().Finish(Shield().EndsAt);
        Shield().TryStart();
        yield return Wait.Seconds(0.5);
        Clock.Local = Shield().EndsAt;
        yield return Wait.Seconds(0.3);
        yield return Photograph("stage-done");
        UpgradeuUI.Instance.SwitchItem(1);
        yield return Wait.Seconds(1);
        yield return Photograph("stage-ahead");
        UpgradeuUI.Instance.GoBack();
        yield return Wait.Seconds(1);
        BottomPanelController.Instance!.PlayParticleBurst(TankUpgradeEnum.Shield);
        yield return Wait.Seconds(0.3);
        yield return Photograph("hangar");
        UserManager.Instance.SetStartBalance(100, 1340);
        UpgradeuUI.Instance.Open(TankUpgradeEnum.Engine);
        yield return Wait.Seconds(1);
        yield return Photograph("too-few-coins");
        ShowRoomWeapon.Instance!.ShowWeapon(Tanks.Reaper.DefaultPrimaryWeapon);
        yield return Wait.Seconds(1);
        yield return Photograph("not-bought");

        ShowRoomWeapon.Instance!.ShowWeapon(WeaponManager.AlwaysUnlockedWeaponId);
        yield return Wait.Seconds(1);
        GameHost.Running!.Press(Key.Space);
        yield return Wait.Seconds(0.5);
        yield return Photograph("test-fire");
        GameHost.Running.Release(Key.Space);

        BoosterSlotPaneluUI.Instance!.Open(SlotId.slot01);
        yield return Wait.Seconds(1);
        yield return Photograph("boosters");
        VehicleInfoDynauUI.Instance!.Compare(Tanks.Firefly.GetTankID());
        VehicleInfoDynauUI.Instance.ShowPanel();
        yield return Wait.Seconds(1);
        yield return Photograph("comparison");

        static UpgradableItem Shield() => new(TankUpgradeEnum.Shield, Tanks.Hawker.GetTankID(), cannonId: 0);
    }
}

/// <summary>Shows the garage in Russian, to check that the longer texts fit.</summary>
public sealed class GarageInRussianScene : GarageScene
{
    public override Node Build()
    {
        UserSettings.Instance.Translation = StaticIdentifiers.RU_TRANS;
        return base.Build();
    }
}
