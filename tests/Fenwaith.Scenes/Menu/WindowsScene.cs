using Fenwaith.Content;
using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the windows that open by themselves, in the menu and during a battle.</summary>
public class WindowsScene : VisualScene
{
    private static readonly BackendMessageDto _developerMessage = new(1,
        "On Saturday evening coins count twice. Come at eight, bring your friends, and try the new maps with them.",
        "https://example.org/news");

    private readonly SimulatedInput _input = new();

    public override Node Build() => new Node("Menu") { _input }.WithChildren(MainMenuScreen.BuildWithHangar());

    public override IEnumerator<Wait> Play()
    {
        MenuManager.Instance!.ShowMenu();
        var windows = new (string Name, Action ShowWindow)[]
        {
            ("WindowVoiceOverLngSel", GameWindow.VoiceSelection.Show),
            ("WindowNews", WindowManager.ShowWindowNewsBonus),
            ("WindowBackendMessage", static () => WindowManager.ShowWindowBackendMessage(_developerMessage)),
            ("WindowGameReconnect", WindowManager.ShowWindowGameReconnect),
            ("WindowOnDisconnect", WindowManager.ShowWindowOnDiconnect),
            ("WindowTutorialEnd", GameWindow.TutorialEnd.Show),
            ("Options", WindowManager.ShowWindowOptions),
            ("WindowCredits", GameWindow.Credits.Show),
            ("WindowLicenses", GameWindow.Licenses.Show),
            ("WindowConfirmQuitGame", WindowManager.ShowWindowConfirmQuitGame),
            ("WindowGameMenu", WindowManager.ShowWindowGameMenu),
            ("WindowConfirmExitApp", WindowManager.ShowWindowConfirmExitApp),
            ("WindowConnecting", WindowManager.ShowWindowConnecting),
            ("WindowTurnOnNet", WindowManager.ShowWindowTurnOnNet),
        };
        foreach (var (name, showWindow) in windows)
        {
            showWindow();
            yield return Wait.ForSeconds(0.5);
            yield return TakeScreenshot(name);
            if (name == "Options") GameWindow.Options.Hide(); // the menu has a row that is also named "Options"
            else Fade.Hide(Scenes.Find(name)!);
            yield return Wait.ForSeconds(0.2);
        }
        var message = WindowManager.ShowWindowSystemMessage()!;
        foreach (var (name, showWindow) in new (string, Action)[]
        {
            ("mail", message.SetLabelSendAccountInfo),
            ("password", message.Password.AskForNewPassword),
            ("weapon", message.ShowDroneWithoutWeapon),
            ("move-weapon", () => message.ShowRemoveWeaponFromOtherDrones(Tanks.Hawker.GetTankID(), static () => { })),
            ("sent", message.SetLabelCheckEmailAccountInfo),
            ("no-page", () => message.Show(SystemMessages.NoSuchPage)),
            ("other-version", message.SetDifferentNetVersion),
            ("nothing-opens", () => message.ShowLinkNotOpened("https://fenwaith.example/community")),
            ("exchange", static () => WindowManager.ShowWindowSystemMessage()!.ShowExchangeAll(18_800, static () => { })),
        })
        {
            showWindow();
            yield return Wait.ForSeconds(0.5);
            yield return TakeScreenshot(name);
        }
        message.Hide();
        yield return Wait.ForSeconds(0.5);
        foreach (var key in new[] { Key.Tab, Key.Left, Key.Up })
        {
            yield return _input.Press(key);
            yield return TakeScreenshot($"key-{key}");
        }
        AppConstant.UserEraSelector = true;
        EraSelectorController.Instance!.OpenOrSkip();
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("era");
    }
}

/// <summary>Shows the windows in Russian, to check that the longer texts fit.</summary>
public sealed class WindowsInRussianScene : WindowsScene
{
    public override Node Build()
    {
        UserSettings.Instance.Translation = StaticIdentifiers.RU_TRANS;
        return base.Build();
    }
}
