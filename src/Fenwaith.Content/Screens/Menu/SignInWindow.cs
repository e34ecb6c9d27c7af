namespace Fenwaith.Content;

/// <summary>The window in which the player chooses how to sign in to another account.</summary>
public static class SignInWindow
{
    [Resource("DynaUI/Windows/PanelLogin")]
    internal static Node Build()
    {
        var window = new PanelLoginDynauUI();
        var rules = new VisibilityRules();
        var message = Dialogs.Message("PanelLogin", window, IconSet.Person, Theme.Action, UiText.OtherAccountTitle,
            Dialogs.MessageText(UiText.HowToSignIn),
            Layout.Space(4),
            BuildServiceButtons(rules, window.OnClickLoginInGoogle, window.LoginToFacebook),
            Buttons.Secondary(UiText.NameAndPassword, window.OnClickLoginRegular),
            Buttons.Secondary(UiText.Back, window.OnClickLoginInCancel));
        return message.With(rules).WithChildren(Dialogs.CloseOnEscape(window.OnClickLoginInCancel));
    }

    /// <summary>A button for each sign-in service that is available.</summary>
    internal static Node BuildServiceButtons(VisibilityRules rules, Action gamesAccountClicked, Action socialNetworkClicked)
    {
        return Layout.Row().Gap(14).Named("Services").WithChildren(
            BuildServiceButton(SocialId.GooglePlay, UiText.GamingAccount, gamesAccountClicked),
            BuildServiceButton(SocialId.Facebook, UiText.SocialNetwork, socialNetworkClicked));

        Node BuildServiceButton(SocialId id, Phrase name, Action clicked) =>
            rules.ShowIf(() => LinkedAccount.IsSupported(id), Buttons.Secondary(name, clicked).Width(1).Grow());
    }
}
