using Fenwaith.Game;

namespace Fenwaith.Tests;

/// <summary>Shows the account page, and all messages about accounts.</summary>
public class AccountScene : MenuPageScene
{
    public override Node Build()
    {
        GameServer.Local = new(static () => 0) { SendsMail = true };
        var settings = UserSettings.Instance;
        settings.PlayerName = "Kestrel";
        settings.XP = 900;
        Preferences.Set(Net.ProfileKeys.AccountName, "Kestrel");
        BackEndManager.Session.Login.Mail = "kestrel@example.org";
        return base.Build();
    }

    public override IEnumerator<Wait> Play()
    {
        MenuManager.Instance!.ShowMenu();
        yield return Wait.ForSeconds(1);
        MenuManager.Instance.PlayAnimation(PanelState.AccountPanelName);
        var panel = AccountPanelController.Instance!;
        foreach (var view in Enum.GetValues<AccountPanelController.View>())
        {
            panel.SwitchView(view);
            yield return Wait.ForSeconds(0.5);
            yield return TakeScreenshot($"{view}");
        }
        panel.SwitchView(AccountPanelController.View.Overview);
        Preferences.Set(Net.GamePropertyKeys.HasGamesAccount, 1);
        UserSettings.Instance.ServiceLink.Store(new(SocialId.GooglePlay, Id: "", "kestrel@example.org"));
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("Overview-linked");
        panel.SwitchView(AccountPanelController.View.OtherAccount);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("OtherAccount-linked");
        BackEndManager.Session.Login.StoreAccount("Kestrel", "secret", hasOwnPassword: true);
        panel.SetLoginInfoMenu();
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("Overview-password");
        UserSettings.Instance.IsFreeNickChange = true; // the free name change has been used, and the player can't afford another
        panel.Refresh();
        panel.SwitchView(AccountPanelController.View.Nick);
        yield return Wait.ForSeconds(0.5);
        yield return TakeScreenshot("Nick-too-dear");
        MenuManager.Instance.PlayAnimation(PanelState.AccountPanelName);
        var message = WindowManager.ShowWindowSystemMessage()!;
        foreach (var (name, showMessage) in new (string, Action)[]
        {
            ("no-password", () => message.Password.ChooseBeforeSwitch(static _ => { }, static () => { })),
            ("forgot", () => message.PasswordReset.AskForMail("Kestrel")),
            ("code", () => message.PasswordReset.AskForCode("Kestrel", "")),
            ("wrong-code", () => message.PasswordReset.ShowWrongCode("Kestrel", "", "secret77")),
            ("letters", () => message.PasswordReset.ShowTooManyEmails("Kestrel", "")),
            ("tries", () => message.Show(SystemMessages.TooManyTries)),
            ("name-taken", () => message.Nick.ClaimBack("Falcon")),
            ("elsewhere", message.ShowPlayingElsewhere),
            ("new-password", message.Password.AskForNewPassword),
            ("wrong-password", message.Password.ShowWrongPassword),
            ("unknown-server", () => message.Show(SystemMessages.UnknownServer)),
            ("mail", message.SetLabelSendAccountInfo),
            ("banned", message.SetLabelIsBanned),
        })
        {
            showMessage();
            yield return Wait.ForSeconds(0.5);
            yield return TakeScreenshot(name);
        }
        message.Hide();
        yield return Wait.ForSeconds(0.5);
        var notice = FindComponent<ServerNotice>();
        notice.IsEnabled = false;
        notice.MessageNode.IsOn = true;
        notice.Text.Text = UiText.ServerNotTrusted;
        yield return TakeScreenshot("notice");
    }
}

/// <summary>Shows the account page in Russian, to check that the longer texts fit.</summary>
public sealed class AccountInRussianScene : AccountScene
{
    protected override string Language => StaticIdentifiers.RU_TRANS;
}
