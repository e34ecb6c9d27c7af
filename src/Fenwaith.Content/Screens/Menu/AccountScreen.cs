using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>The side panel in which players see and change the details of their account.</summary>
public static class AccountScreen
{
    private static AccountPanelController? Account => AccountPanelController.Instance;
    private static bool CanAffordNick => AccountPanelController.CanAffordNickChange;

    public static Node Build()
    {
        var title = Frames.Text("", Theme.Title, side: -1, weight: FontWeight.Bold).WithEllipsis();
        var nick = ValueLabel().WithEllipsis();
        var password = ValueLabel();
        var mail = ValueLabel().WithEllipsis();
        var (price, letters) = (CreateReasonLabel(), CreateReasonLabel());
        var (found, left) = (CreateReasonLabel(), CreateReasonLabel());
        var when = new VisibilityRules(); // the whole panel has these rules, so that a view is up to date when it opens
        Node[] views =
        [
            Overview(title, nick, password, mail, out var rank, out var social),
            NameChange(when, price, out var newNick),
            Change(Words.PasswordTitle, CreateReasonLabel(Words.PasswordRule), Words.NewPassword, out var newPassword,
                new() { MaxLength = TextRules.LongestPassword, IsMasked = true, Submitted = static () => Account?.OnClickPasswordOk() }),
            Change(Words.MailTitle, letters, Words.Mail, out var newMail,
                new() { MaxLength = TextRules.LongestMail, Submitted = static () => Account?.OnClickMailOk() }),
            OtherAccount(left, out var otherNick, out var otherPassword),
            BuildView(Words.NewAccountTitle, found,
                Kit.Space(),
                Buttons.Main(Words.MakeAccount, static () => Account?.OnClickCreateAccount()),
                Back()),
        ];
        var page = SidePage.Build(PanelState.AccountPanelName, "AccountAnim", Words.Account, Leave, views);
        return page.With(when).With(new AccountPanelController
        {
            Views = views,
            Rank = rank,
            UserLabel = title,
            NickLabel = nick,
            PasswordLabel = password,
            MailLabel = mail,
            SocialLabel = social,
            NickPriceLabel = price,
            MailReasonLabel = letters,
            NewAccountLabel = found,
            OtherAccountLabel = left,
            Nick = newNick,
            Password = newPassword,
            Mail = newMail,
            OtherNick = otherNick,
            OtherPassword = otherPassword,
        });

        static void Leave() => MenuManager.Instance?.GoBackInPanel();
    }

    private static Node Overview(
        Label title, Label nick, Label password, Label mail, out InsigniaView rank, out Label social)
    {
        var when = new VisibilityRules();
        var view = Kit.Column().Gap(14).Grow().With(when).Named("Overview").And(
            Kit.Row().Gap(20).And(
                Insignias.Badge(84, out rank),
                Kit.Column(Kit.Text(Words.PlayingAs, Theme.Small, Theme.Soft), Kit.Text(title)).Gap(4).Grow()),
            Kit.Space(2),
            DetailRow(IconSet.Person, Words.Name, nick, AccountPanelController.View.Nick),
            DetailRow(IconSet.Key, Words.Password, password, AccountPanelController.View.Password));
        if (GameServer.SendsMail) view.Add(DetailRow(IconSet.Mail, Words.Mail, mail, AccountPanelController.View.Mail));

        social = Frames.Text("", Theme.Small, Theme.Soft, side: -1).WithEllipsis();
        var services = Kit.Column(
            Kit.Text(social),
            SignInWindow.Services(when,
                games: AccountPanelController.OnClickLoginInGoogle,
                network: AccountPanelController.OnClickLoginInFacebook),
            Frames.Rule()).Gap(14);
        var leave = Buttons.Secondary(Words.UseOtherAccount, static () => Account?.OnClickUseOtherAccount(), IconSet.Exit);
        leave.SlidesFrom(Slides.Right, out var slide, isIn: true)
            .With(new LoginActivator { anim = slide });
        return view.And(
            Kit.Space(),
            when.If(static () => SocialLink.FirstSupported != SocialId.None, services),
            leave);
    }

    /// <summary>A row with a detail of the account and a button to change it.</summary>
    private static Node DetailRow(VectorIcon sign, Phrase name, Label value, AccountPanelController.View change) =>
        Kit.Row().Gap(18).Pad(20, 0).Height(82).Sunken(12).Named(name.Name).And(
            Parts.Icon(sign, 26, Theme.Soft),
            Kit.Column(Kit.Text(name, Theme.Small, Theme.Soft), Kit.Text(value)).Gap(3).Grow(),
            Buttons.Secondary(Words.Change, () => Account?.SwitchView(change), height: Buttons.RowHeight));

    /// <summary>
    /// The view for changing the player's name. If the player can't afford a new name, a button to the shop replaces the text field.
    /// </summary>
    private static Node NameChange(VisibilityRules when, Label price, out EntryLook nick)
    {
        var entry = new TextEntry { MaxLength = TextRules.LongestNick, Submitted = static () => Account?.OnClickNickOk() };
        return BuildView(Words.NickTitle, price,
            when.If(static () => CanAffordNick, Entries.Named(Words.NewNick, entry, out nick)),
            Kit.Space(),
            when.If(static () => CanAffordNick, Buttons.Main(Words.Save, entry.Submitted!)),
            when.If(static () => !CanAffordNick, Buttons.Main(Words.GetCoins, AccountPanelController.OnClickGetCoins)),
            Back());
    }

    /// <summary>The view for changing a single detail of the account. Enter does the same as the Save button.</summary>
    private static Node Change(Phrase title, Label reason, Phrase name, out EntryLook field, TextEntry entry) =>
        BuildView(title, reason,
            Entries.Named(name, entry, out field),
            Kit.Space(),
            Buttons.Main(Words.Save, entry.Submitted!),
            Back());

    private static Node OtherAccount(Label reason, out EntryLook nick, out EntryLook password)
    {
        var secret = new TextEntry { MaxLength = TextRules.LongestPassword, IsMasked = true, Submitted = SignIn };
        var view = BuildView(Words.OtherAccountTitle, reason,
            Entries.Named(Words.Name, new TextEntry { MaxLength = TextRules.LongestNick }, out nick),
            Entries.Named(Words.Password, secret, out password));
        if (GameServer.SendsMail) view.Add(Buttons.Secondary(Words.ForgotPassword, AskForPassword, height: Buttons.RowHeight));
        var dots = Parts.Waiting();
        return view.With(new WaitingController { waitingSprite = dots }).And(
            Kit.Space(),
            dots,
            Buttons.Main(Words.SignIn, SignIn),
            Back());

        static void SignIn() => Account?.OnClickChangeUser();
        static void AskForPassword() => Account?.OnClickForgotPassword();
    }

    private static Node BuildView(Phrase title, Label reason, params ReadOnlySpan<Node> parts) =>
        Kit.Column().Gap(14).Grow().Named(title.Name).And(
            Kit.Text(title, Theme.Title, weight: FontWeight.SemiBold),
            Kit.Text(reason.Wrapped())).And(parts);

    private static Label ValueLabel() => Frames.Text("", side: -1, weight: FontWeight.SemiBold);

    private static Label CreateReasonLabel(string text = "") => Frames.Text(text, color: Theme.Soft, side: -1);

    private static Node Back() => Buttons.Secondary(Words.Back, static () => Account?.SetLoginInfoMenu());
}
