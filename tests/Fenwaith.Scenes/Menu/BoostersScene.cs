using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows the boosters of an advanced vehicle: available, locked and purchased ones, and the hangar with a booster equipped, in both
/// languages.
/// </summary>
public sealed class BoostersScene : VisualScene
{
    private readonly SimulatedInput _input = new();

    public override Node Build() => new("Stage") { _input };

    public override IEnumerator<Wait> Play()
    {
        var (settings, tankId) = (UserSettings.Instance, Tanks.Seth.GetTankID());
        settings.PlayerName = "Alexey_K";
        settings.IsSelectVoiceLanguage = true;
        settings.LastNewsDateHour = int.MaxValue;
        var vehicleUpgrades = new TankUpgrades(tankId);
        vehicleUpgrades.PurchaseTank();
        vehicleUpgrades.ProtectionLevel = 12;
        vehicleUpgrades.MobilityLevel = 11;
        vehicleUpgrades.ViewRangeLevel = 9;
        settings.SelectedTankId = tankId;
        foreach (var language in new[] { StaticIdentifiers.EN_TRANS, StaticIdentifiers.RU_TRANS })
        {
            settings.Translation = language;
            UserManager.Instance.Wallet.SetStartBalance(48600, 1340);
            new BoosterManager(tankId).DeleteAllBoosters();
            var menu = new Node("Menu").WithChildren(MainMenuScreen.BuildWithHangar());
            Scenes.Root.Add(menu);
            MenuManager.Instance!.ShowMenu();
            foreach (var slot in new[] { SlotId.slot01, SlotId.slot04 })
            {
                BoosterSlotPaneluUI.Instance!.Open(slot);
                yield return Wait.ForSeconds(1.5);
                yield return TakeScreenshot($"{language}-{slot}");
                yield return _input.Press(Key.Enter); // buys the first booster
                yield return Wait.ForSeconds(1.5);
            }
            yield return TakeScreenshot($"{language}-hangar");
            BoosterSlotPaneluUI.Instance!.Open(SlotId.slot01);
            yield return Wait.ForSeconds(1.5);
            yield return TakeScreenshot($"{language}-equipped");
            UserManager.Instance.Wallet.SetStartBalance(100, 0);
            BoosterSlotPaneluUI.Instance.OnClickBooster(1);
            yield return Wait.ForSeconds(0.5);
            yield return TakeScreenshot($"{language}-too-few-coins");
            menu.Destroy();
            yield return Wait.ForSeconds(0.1);
        }
    }
}
