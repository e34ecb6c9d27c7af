using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the main menu in each of its states.</summary>
public class MainMenuScene : VisualScene
{
    private readonly SimulatedInput _input = new();

    public override Node Build() => new Node("Menu") { _input }.WithChildren(MainMenuScreen.BuildWithHangar());

    public override IEnumerator<Wait> Play()
    {
        var settings = UserSettings.Instance;
        settings.PlayerName = "Alexey_K";
        settings.Vasks = 9000;
        settings.PlatinumBattles = 14;
        settings.IsPlatinum = true;
        settings.EndPlatinum = Clock.Local.AddDays(12).ToString("yyyy-MM-dd HH:mm", CultureInfo.InvariantCulture);
        UserManager.Instance.Wallet.SetStartBalance(248600, 1340);
        MenuManager.Instance!.ShowMenu();
        yield return Wait.ForSeconds(1);
        yield return TakeScreenshot("menu");
        yield return _input.Click(Scenes.Find("MenuButton")!);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("list");
        yield return _input.Press(Key.Escape);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("list-closed");
        MenuManager.Instance.PlayAnimation(PanelState.OptionsPanelName);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("options");
        GameWindow.Credits.Show();
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("credits");
        GameWindow.Credits.Hide();
        MenuManager.Instance.PlayAnimation(PanelState.AccountPanelName);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("account");
        foreach (var view in Enum.GetValues<AccountPanelController.View>().Skip(1))
        {
            AccountPanelController.Instance!.SwitchView(view);
            yield return Wait.ForSeconds(0.1);
            yield return TakeScreenshot($"account-{view}");
        }
        for (var pressCount = 0; pressCount < 3; pressCount++) // returns to the account page, then to the hangar, and then leaves the game
        {
            yield return _input.Press(Key.Escape);
            yield return Wait.ForSeconds(0.5);
        }
        yield return TakeScreenshot("quit");
        var message = WindowManager.ShowWindowSystemMessage()!;
        foreach (var (name, showMessage) in new (string, Action)[]
        {
            ("free-nick", message.SetLabelFreeNick),
            ("nick-exists", message.SetLabelNickExist),
            ("connecting", message.SetLabelConnectingToServer),
            ("rating", message.SetVRInfo),
        })
        {
            showMessage();
            yield return Wait.ForSeconds(0.5);
            yield return TakeScreenshot(name);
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
