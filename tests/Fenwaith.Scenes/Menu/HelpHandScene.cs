using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>
/// Shows the hand that guides new players through the menu, at the start of each lesson, and the rewards for following it.
/// </summary>
public class HelpHandScene : VisualScene
{
    private readonly SimulatedInput _input = new();

    public override Node Build() => new Node("Menu") { _input, new Node("Manager") { new TapPointerController() } }
        .WithChildren(MainMenuScreen.BuildWithHangar());

    public override IEnumerator<Wait> Play()
    {
        new TankUpgrades(TankManager.AlwaysUnlockedTankId).PurchaseTank();
        MenuManager.Instance!.ShowMenu();
        for (var i = 0; i < TapPointer.All.Length; i++)
        {
            if (i > 0 && TapPointer.All[i].LessonNumber == TapPointer.All[i - 1].LessonNumber) continue;
            UserSettings.Instance.HelpHand = -1 << i;
            TapPointerController.Instance!.ShowNextStep();
            yield return Wait.ForSeconds(1);
            yield return TakeScreenshot(TapPointer.All[i].Button + TapPointer.All[i].LessonNumber);
        }
        foreach (var pointer in TapPointer.All)
        {
            // Skip lessons that have no reward, or that open another scene or window.
            if (pointer.Button is TapPointer.BackButton or "Play" or "Training" or "Rating") continue;
            UserSettings.Instance.HelpHand = -1 << TapPointer.All.IndexOf(pointer);
            TapPointerController.Instance!.ShowNextStep();
            yield return _input.Click(Scenes.Find(pointer.Panel)!.Find(pointer.Button)!);
            yield return Wait.ForSeconds(1.5);
            yield return TakeScreenshot($"{pointer.Button}{pointer.LessonNumber}-paid");
            if (pointer.Button == "MenuButton") continue;
            MenuManager.Instance.GoBack();
            yield return Wait.ForSeconds(2);
        }
        UserSettings.Instance.HelpHand = 0;
        TapPointerController.Instance!.ShowNextStep();
        yield return Wait.ForSeconds(3);
        yield return TakeScreenshot("Rank");
    }
}

/// <summary>Shows the lessons in Russian, to check that the longer texts fit.</summary>
public sealed class HelpHandInRussianScene : HelpHandScene
{
    public override Node Build()
    {
        UserSettings.Instance.Translation = StaticIdentifiers.RU_TRANS;
        return base.Build();
    }
}
