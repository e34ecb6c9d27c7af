namespace Fenwaith.Content;

/// <summary>The window in which the player chooses how to sign in to another account.</summary>
public static class SignInWindow
{
    [Resource("DynaUI/Windows/PanelLogin")]
    internal static Node Build()
    {
        var window = new PanelLoginDynauUI();
        var when = new VisibilityRules();
        var message = Dialogs.Message("PanelLogin", window, IconSet.Person, Theme.Action, Words.OtherAccountTitle,
            Dialogs.MessageText(Words.HowToSignIn),
            Kit.Space(4),
            Services(when, window.OnClickLoginInGoogle, window.LoginToFacebook),
            Buttons.Secondary(Words.NameAndPassword, window.OnClickLoginRegular),
            Buttons.Secondary(Words.Back, window.OnClickLoginInCancel));
        return message.With(when).And(Dialogs.CloseOnEscape(window.OnClickLoginInCancel));
    }

    /// <summary>A button for each sign-in service that is available.</summary>
    internal static Node Services(VisibilityRules when, Action games, Action network)
    {
        return Kit.Row().Gap(14).Named("Services").And(
            Service(SocialId.GooglePlay, Words.GamesAccount, games),
            Service(SocialId.Facebook, Words.SocialNetwork, network));

        Node Service(SocialId id, Phrase name, Action clicked) =>
            when.If(() => SocialLink.IsSupported(id), Buttons.Secondary(name, clicked).Width(1).Grow());
    }
}
