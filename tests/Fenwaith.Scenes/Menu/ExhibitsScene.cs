using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows every vehicle on its stand in its garage, and every cannon and rocket launcher on its turntable.</summary>
public sealed class ExhibitsScene : VisualScene
{
    public override Node Build() => new Node("Menu").WithChildren(MainMenuScreen.BuildWithHangar());

    public override IEnumerator<Wait> Play()
    {
        yield return Wait.ForSeconds(0.5);
        foreach (var tank in Tanks.PlayableTanks)
        {
            PanelSelectorInfouUI.Instance!.ShowInGarage(tank.GetTankID());
            yield return Wait.ForSeconds(0.7);
            yield return TakeScreenshot(tank.GetTankID().ToString(CultureInfo.InvariantCulture));
        }
        foreach (var tank in Tanks.PlayableTanks)
        {
            UserSettings.Instance.SelectedTankId = tank.GetTankID();
            UpgradeuUI.Instance!.Open(TankUpgradeEnum.Missiles);
            yield return Wait.ForSeconds(0.4);
            yield return TakeScreenshot($"launcher-{tank.GetTankID()}");
        }
        foreach (var vehicle in new[] { Tanks.Hawker, Tanks.Hornet, Tanks.Triton })
        {
            UserSettings.Instance.SelectedTankId = vehicle.GetTankID();
            UpgradeuUI.Instance!.Open(TankUpgradeEnum.Weapon);
            for (var i = 0; i < CameraPointController.Instance!.ItemCount; i++)
            {
                CameraPointController.Instance.MoveToItem(i, isSmooth: false);
                UpgradeuUI.Instance.Refresh();
                yield return Wait.ForSeconds(0.4);
                yield return TakeScreenshot(CameraPointController.Instance.ActualWeaponID.ToString(CultureInfo.InvariantCulture));
            }
        }
    }
}
