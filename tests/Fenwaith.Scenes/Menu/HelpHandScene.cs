using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>The hand that leads a new player through the menu.</summary>
public sealed class HelpHandScene : VisualScene
{
    private readonly Hand _hand = new();

    public override Node Build() => new("Menu") { _hand, new Node("Manager") { new TapPointerController() }, Hangar.Build(), MainMenuScreen.Build() };

    public override IEnumerator<Wait> Play()
    {
        MenuManager.Instance!.ShowMenu();
        yield return Wait.Seconds(1.3);
        yield return Photograph("play");
        UserSettings.Instance.HelpHand &= ~1; // he has fought his first battle
        TapPointerController.Instance!.ShowTapPointer();
        yield return Wait.Seconds(0.5);
        yield return Photograph("menu");
        yield return _hand.Click(Scenes.Find("MenuButton")!);
        yield return Wait.Seconds(0.5);
        yield return Photograph("list");
        UserSettings.Instance.HelpHand &= ~6;
        TapPointerController.Instance.ShowTapPointer();
        yield return _hand.Press(Key.Escape);
        yield return Wait.Seconds(0.5);
        yield return _hand.Click(Scenes.Find("MenuButton")!);
        yield return Wait.Seconds(0.5);
        yield return _hand.Click(Scenes.Find("MenuPanel")!.Find("Options")!);
        yield return Wait.Seconds(0.5);
        yield return Photograph("options");
        yield return _hand.Press(Key.Escape);
        yield return Wait.Seconds(0.5);
        TapPointerController.Instance.ShowTapPointer();
        yield return Wait.Seconds(0.5);
        yield return Photograph("rating");
    }
}
