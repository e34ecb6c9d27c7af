using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Shows the account page on a server that supports other sign-in services, and all messages about these services.</summary>
public class SignInScene : MenuPageScene
{
    public override IEnumerator<Wait> Play()
    {
        Preferences.Set(GamePropertyKeys.HasGamesAccount, 1);
        Preferences.Set(GamePropertyKeys.HasSocialNetwork, 1);
        UserSettings.Instance.PlayerName = "Alexey_K";
        UserSettings.Instance.Vasks = 9000;
        MenuManager.Instance!.PlayAnimation(PanelState.AccountPanelName);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("page");
        UserSettings.Instance.ServiceLink.Store(new(SocialId.GooglePlay, "g+", "Maximilian Alexander von Falkenstein"));
        yield return Wait.ForSeconds(0.1);
        yield return TakeScreenshot("connected");
        TeamPlay.Platoon = new() { Id = 1 }; // players in a platoon can't change accounts
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("in-platoon");
        TeamPlay.Platoon = null;
        WindowManager.ShowPanelLogin();
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("window");
        Preferences.Set(GamePropertyKeys.HasSocialNetwork, 0);
        yield return Wait.ForSeconds(0.1);
        yield return TakeScreenshot("one-service");
        FindComponent<PanelLoginDynauUI>().HidePanel();
        var message = WindowManager.ShowWindowSystemMessage()!;
        foreach (var (name, showMessage) in new (string, Action)[]
        {
            ("offer", () => message.AutomaticLoginToSocialAccount(SocialId.GooglePlay)),
            ("connecting", message.ShowLabelConnectingToSocial),
            ("done", message.ShowLabelConnectedToSocial),
            ("no-browser", () => message.SetLabelGplusInactive(SystemMessages.NoBrowser)),
            ("no-player", () => message.SetLabelNotGoogleAccount(static () => { })),
            ("belongs", () => message.Show(SystemMessages.SocialOwnerFound, static () => { }, values: "Kestrel")),
            ("replace", () => message.Show(SystemMessages.SocialReplacement, static () => { })),
            ("taken", message.ShowLabelSocialAlreadyConnected),
            ("failed", message.ShowLabelNotConnectedToSocial),
        })
        {
            showMessage();
            yield return Wait.ForSeconds(0.3);
            yield return TakeScreenshot(name);
        }
    }
}

/// <summary>Shows the account page with other sign-in services in Russian, to check that the longer texts fit.</summary>
public sealed class SignInInRussianScene : SignInScene
{
    protected override string Language => StaticIdentifiers.RU_TRANS;
}
