using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Operates the garage with mouse and keyboard: selects, buys, compares, upgrades and tests vehicles and weapons.</summary>
public class GarageScene : VisualScene
{
    private readonly SimulatedInput _input = new();

    public override Node Build() => new Node("Menu") { _input }.WithChildren(MainMenuScreen.BuildWithHangar());

    public override IEnumerator<Wait> Play()
    {
        UserSettings.Instance.PlayerName = "Alexey_K";
        UserManager.Instance.Wallet.SetStartBalance(248600, 1340);
        new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
        MenuManager.Instance!.ShowMenu();
        yield return Wait.ForSeconds(2);
        yield return TakeScreenshot("menu");

        TankSelectorController.Instance!.Open();
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("garages");
        yield return _input.Click(Scenes.Find(UiText.SteelGarage.Name)!);
        yield return Wait.ForSeconds(1.5);
        yield return TakeScreenshot("steel");
        for (var i = 0; i < 5; i++) yield return _input.Press(Key.Right);
        yield return Wait.ForSeconds(2);
        yield return TakeScreenshot("locked");
        yield return _input.Press(Key.Escape);
        yield return Wait.ForSeconds(0.5);
        yield return _input.Press(Key.Escape);
        yield return Wait.ForSeconds(0.5);

        PanelSelectorInfouUI.Instance!.ShowInGarage(Tanks.Hawker.GetTankID());
        yield return Wait.ForSeconds(1.5);
        yield return TakeScreenshot("buy");
        yield return _input.Press(Key.Enter);
        yield return Wait.ForSeconds(2.2);
        yield return TakeScreenshot("bought");
        TankViewerControlleruUI.Instance!.OnClickScreenShot();
        yield return Wait.ForSeconds(0.3);
        yield return TakeScreenshot("picture-saved");
        yield return Wait.ForSeconds(1); // a window that opens by itself ignores Enter for a moment
        yield return _input.Press(Key.Enter);
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("selected");

        UpgradeuUI.Instance!.Open(TankUpgradeEnum.Weapon);
        yield return Wait.ForSeconds(1.5);
        yield return TakeScreenshot("cannon");
        yield return _input.Press(Key.Enter);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("running");
        foreach (var kind in new[] { TankUpgradeEnum.Missiles, TankUpgradeEnum.Shield, TankUpgradeEnum.Engine, TankUpgradeEnum.Range })
        {
            UpgradeuUI.Instance.Open(kind);
            yield return Wait.ForSeconds(1.5);
            yield return TakeScreenshot(kind.ToString());
        }
        UpgradeuUI.Instance.Open(TankUpgradeEnum.Shield);
        yield return Wait.ForSeconds(0.5);
        while (GetArmourUpgrade().Level < UpgradableItem.LevelsPerStage - 1 && GetArmourUpgrade().TryStartUpgrade())
            GetArmourUpgrade().TryFinish(GetArmourUpgrade().Timer.EndTime);
        GetArmourUpgrade().TryStartUpgrade();
        yield return Wait.ForSeconds(0.5);
        Clock.Local = GetArmourUpgrade().Timer.EndTime!.Value;
        yield return Wait.ForSeconds(0.3);
        yield return TakeScreenshot("stage-done");
        UpgradeuUI.Instance.SwitchItem(1);
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("stage-ahead");
        UpgradeuUI.Instance.GoBack();
        yield return Wait.ForSeconds(1);
        BottomPanelController.Instance!.PlayParticleBurst(TankUpgradeEnum.Shield);
        yield return Wait.ForSeconds(0.3);
        yield return TakeScreenshot("hangar");
        UserManager.Instance.Wallet.SetStartBalance(100, 1340);
        UpgradeuUI.Instance.Open(TankUpgradeEnum.Engine);
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("too-few-coins");
        ShowRoomWeapon.Instance!.ShowWeapon(Tanks.Reaper.DefaultPrimaryWeapon);
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("not-bought");

        ShowRoomWeapon.Instance!.ShowWeapon(WeaponManager.AlwaysUnlockedWeaponId);
        yield return Wait.ForSeconds(1);
        GameHost.Current!.Press(Key.Space);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("test-fire");
        GameHost.Current.Release(Key.Space);

        BoosterSlotPaneluUI.Instance!.Open(SlotId.slot01);
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("boosters");
        VehicleInfoDynauUI.Instance!.Compare(Tanks.Firefly.GetTankID());
        VehicleInfoDynauUI.Instance.Open();
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("comparison");

        static UpgradableItem GetArmourUpgrade() => UpgradableItem.Load(TankUpgradeEnum.Shield, Tanks.Hawker.GetTankID(), cannonId: 0);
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
