using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>The hand that leads a new player through the menu, at the beginning of each lesson.</summary>
public sealed class HelpHandScene : VisualScene
{
    private readonly Hand _hand = new();

    public override Node Build() => new("Menu") { _hand, new Node("Manager") { new TapPointerController() }, Hangar.Build(), MainMenuScreen.Build() };

    public override IEnumerator<Wait> Play()
    {
        MenuManager.Instance!.ShowMenu();
        for (var i = 0; i < TapPointer.All.Length; i++)
        {
            if (i > 0 && TapPointer.All[i].Lesson == TapPointer.All[i - 1].Lesson) continue;
            UserSettings.Instance.HelpHand = -1 << i;
            TapPointerController.Instance!.ShowTapPointer();
            yield return Wait.Seconds(1);
            yield return Photograph(TapPointer.All[i].Button + TapPointer.All[i].Lesson);
        }
        yield return _hand.Click(Scenes.Find("slot01")!);
        yield return Wait.Seconds(0.3);
        yield return Photograph("Reward");
    }
}
