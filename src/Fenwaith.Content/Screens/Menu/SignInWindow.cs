namespace Fenwaith.Content;

/// <summary>The window in which the player chooses how to sign in to another account.</summary>
public static class SignInWindow
{
    [Resource("DynaUI/Windows/PanelLogin")]
    internal static Node Build()
    {
        var window = new SignInChoice();
        var rules = new VisibilityRules();
        var message = Dialogs.BuildMessage("PanelLogin", window, IconSet.Person, Theme.PrimaryColor, UiText.OtherAccountTitle,
            Dialogs.BuildMessageText(UiText.HowToSignIn),
            Layout.Space(4),
            BuildServiceButtons(rules, window.OnClickLoginInGoogle, window.LoginToFacebook),
            Buttons.BuildSecondaryButton(UiText.NameAndPassword, window.OnClickLoginRegular),
            Buttons.BuildSecondaryButton(UiText.Back, window.OnClickLoginInCancel));
        return message.With(rules).WithChildren(Dialogs.BuildEscapeButton(window.OnClickLoginInCancel));
    }

    /// <summary>A button for each sign-in service that is available.</summary>
    internal static Node BuildServiceButtons(VisibilityRules rules, Action onGamesAccountClicked, Action onSocialNetworkClicked)
    {
        return Layout.Row().Gap(14).Named("Services").WithChildren(
            BuildServiceButton(SocialId.GooglePlay, UiText.GamingAccount, onGamesAccountClicked),
            BuildServiceButton(SocialId.Facebook, UiText.SocialNetwork, onSocialNetworkClicked));

        Node BuildServiceButton(SocialId id, Phrase name, Action onClicked) =>
            rules.ShowIf(() => SupportedServices.Has(id), Buttons.BuildSecondaryButton(name, onClicked).Width(1).Grow());
    }
}
