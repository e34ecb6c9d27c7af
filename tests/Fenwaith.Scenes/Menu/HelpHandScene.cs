using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>The hand that leads a new player through the menu, at the beginning of each lesson, and what it pays.</summary>
public class HelpHandScene : VisualScene
{
    private readonly Hand _hand = new();

    public override Node Build() => new("Menu") { _hand, new Node("Manager") { new TapPointerController() }, Hangar.Build(), MainMenuScreen.Build() };

    public override IEnumerator<Wait> Play()
    {
        new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
        MenuManager.Instance!.ShowMenu();
        for (var i = 0; i < TapPointer.All.Length; i++)
        {
            if (i > 0 && TapPointer.All[i].Lesson == TapPointer.All[i - 1].Lesson) continue;
            UserSettings.Instance.HelpHand = -1 << i;
            TapPointerController.Instance!.ShowTapPointer();
            yield return Wait.Seconds(1);
            yield return Photograph(TapPointer.All[i].Button + TapPointer.All[i].Lesson);
        }
        foreach (var button in new[] { "slot01", "MenuButton", "Garage", "MenuButton", "Options" })
        {
            UserSettings.Instance.HelpHand = 1 << TapPointer.All.IndexOf(TapPointer.All.Last(pointer => pointer.Button == button));
            TapPointerController.Instance!.ShowTapPointer();
            yield return _hand.Click(Scenes.Find(button)!);
            yield return Wait.Seconds(0.5);
            yield return Photograph($"Reward-{button}");
            if (button == "MenuButton") continue;
            MenuManager.Instance.HidePanels();
            yield return Wait.Seconds(3);
        }
    }
}

/// <summary>The same in Russian, whose words are longer.</summary>
public sealed class HelpHandInRussianScene : HelpHandScene
{
    public override Node Build()
    {
        UserSettings.Instance.Translation = StaticIdentifiers.RU_TRANS;
        return base.Build();
    }
}
