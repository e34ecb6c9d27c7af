using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the main menu in each of its states.</summary>
public class MainMenuScene : VisualScene
{
    private readonly Hand _hand = new();

    public override Node Build() => new("Menu") { _hand, Hangar.Build(), MainMenuScreen.Build() };

    public override IEnumerator<Wait> Play()
    {
        var settings = UserSettings.Instance;
        settings.PlayerName = "Alexey_K";
        settings.Vasks = 9000;
        settings.PlatinumBattles = 14;
        settings.IsPlatinum = true;
        settings.EndPlatinum = Clock.Local.AddDays(12).ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture);
        UserManager.Instance.SetStartBalance(248600, 1340);
        MenuManager.Instance!.ShowMenu();
        yield return Wait.Seconds(1);
        yield return Photograph("menu");
        yield return _hand.Click(Scenes.Find("MenuButton")!);
        yield return Wait.Seconds(0.5);
        yield return Photograph("list");
        yield return _hand.Press(Key.Escape);
        yield return Wait.Seconds(0.5);
        yield return Photograph("list-closed");
        MenuManager.Instance.PlayAnimation(PanelState.OptionsPanelName);
        yield return Wait.Seconds(0.5);
        yield return Photograph("options");
        WindowManager.ShowWindowCredits();
        yield return Wait.Seconds(0.5);
        yield return Photograph("credits");
        WindowManager.HideWindowCredits();
        MenuManager.Instance.PlayAnimation(PanelState.AccountPanelName);
        yield return Wait.Seconds(0.5);
        yield return Photograph("account");
        foreach (var view in Enum.GetValues<AccountPanelController.View>().Skip(1))
        {
            AccountPanelController.Instance!.SwitchView(view);
            yield return Wait.Seconds(0.1);
            yield return Photograph($"account-{view}");
        }
        for (var steps = 0; steps < 3; steps++) // back to the account page, then to the hangar, and then out of the game
        {
            yield return _hand.Press(Key.Escape);
            yield return Wait.Seconds(0.5);
        }
        yield return Photograph("quit");
        var message = WindowManager.ShowWindowSystemMessage()!;
        foreach (var (name, show) in new (string, Action)[]
        {
            ("free-nick", message.SetLabelFreeNick),
            ("nick-exists", message.SetLabelNickExist),
            ("connecting", message.SetLabelConnectingToServer),
            ("rating", message.SetVRInfo),
        })
        {
            show();
            yield return Wait.Seconds(0.5);
            yield return Photograph(name);
        }
    }
}

/// <summary>Shows the main menu in Russian, to check that the longer texts fit.</summary>
public sealed class MainMenuInRussianScene : MainMenuScene
{
    public override Node Build()
    {
        UserSettings.Instance.Translation = StaticIdentifiers.RU_TRANS;
        return base.Build();
    }
}
