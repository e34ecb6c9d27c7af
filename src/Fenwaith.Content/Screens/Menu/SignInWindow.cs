namespace Fenwaith.Content;

/// <summary>The window in which the player chooses how to sign in to another account.</summary>
public static class SignInWindow
{
    [Resource("DynaUI/Windows/PanelLogin")]
    internal static Node Build()
    {
        var (window, when) = (new PanelLoginDynauUI(), new ShownWhile());
        return Dialogs.Message("PanelLogin", window, Signs.Person, Theme.Action, Words.OtherAccountTitle, Dialogs.Says(Words.HowToSignIn), Kit.Space(4),
            Services(when, window.OnClickLoginInGoogle, window.LoginToFacebook), Buttons.Quiet(Words.NameAndPassword, window.OnClickLoginRegular),
            Buttons.Quiet(Words.Back, window.OnClickLoginInCancel)).With(when).And(Dialogs.Escape(window.OnClickLoginInCancel));
    }

    /// <summary>A button for each service that the server has named.</summary>
    internal static Node Services(ShownWhile when, Action games, Action network) => Kit.Row(
        when.If(static () => SocialLink.IsOffered(SocialId.GooglePlay), Buttons.Quiet(Words.GamesAccount, games).Wide(1).Grow()),
        when.If(static () => SocialLink.IsOffered(SocialId.Facebook), Buttons.Quiet(Words.SocialNetwork, network).Wide(1).Grow())).Gap(14).Named("Services");
}
