using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>The side panel with the account.</summary>
public static class AccountScreen
{
    private static AccountPanelController? Account => AccountPanelController.Instance;

    public static Node Build()
    {
        var (nick, mail) = (Frames.Text("", side: -1, weight: FontWeight.SemiBold), Frames.Text("", side: -1, weight: FontWeight.SemiBold));
        var (price, letters, found, left) = (Reason(""), Reason(""), Reason(""), Reason(""));
        var title = Frames.Text("", Theme.Title, side: -1, weight: FontWeight.Bold);
        (title.Fit, nick.Fit, mail.Fit) = (TextFit.Cut, TextFit.Cut, TextFit.Cut);
        Node[] views =
        [
            Overview(title, nick, mail, out var rank, out var social),
            Change(Words.NickTitle, price, Words.NewNick, TextRules.LongestNick, isMasked: false, static () => Account?.OnClickNickOk(), Words.TakeIt, out var newNick),
            Change(Words.PasswordTitle, Reason(Words.PasswordRule), Words.NewPassword, TextRules.LongestPassword, isMasked: true,
                static () => Account?.OnClickPasswordOk(), Words.TakeIt, out var newPassword),
            Change(Words.MailTitle, letters, Words.Mail, TextRules.LongestMail, isMasked: false,
                static () => Account?.OnClickMailOk(), Words.TakeIt, out var newMail),
            Other(left, out var otherNick, out var otherPassword),
            View(Words.NewAccountTitle, found, Kit.Space(), Buttons.Main(Words.MakeAccount, static () => Account?.OnClickCreateAccount()), Back()),
        ];
        return SidePage.Build(PanelState.AccountPanelName, "AccountAnim", Words.Account, static () => MenuManager.Instance?.PlayAnimation(PanelState.AccountPanelName), views)
            .With(new AccountPanelController
            {
                Rank = rank, UserLabel = title, NickLabel = nick, MailLabel = mail, MailReasonLabel = letters, SocialLabel = social,
                NickPriceLabel = price, NewAccountLabel = found, OtherAccountLabel = left, Views = views,
                Nick = newNick, Password = newPassword, Mail = newMail, OtherNick = otherNick, OtherPassword = otherPassword,
            });
    }

    private static Node Overview(Label title, Label nick, Label mail, out InsigniaView rank, out Label social)
    {
        (var when, social) = (new ShownWhile(), Frames.Text("", Theme.Small, Theme.Soft, side: -1));
        social.Fit = TextFit.Cut;
        var leave = Buttons.Quiet(Words.UseOtherAccount, static () => Account?.OnClickUseOtherAccount(), Signs.Exit).SlidesFrom(Slides.Right, out var slide, isIn: true);
        var view = Kit.Column(
            Kit.Row(Insignias.Badge(84, out rank), Kit.Column(Kit.Text(Words.SignedInAs, Theme.Small, Theme.Soft), Kit.Text(title)).Gap(4).Grow()).Gap(20), Kit.Space(2),
            Fact(Signs.Person, Words.Name, nick, AccountPanelController.View.Nick),
            Fact(Signs.Key, Words.Password, Frames.Text("\u2022\u2022\u2022\u2022\u2022\u2022\u2022\u2022", side: -1), AccountPanelController.View.Password));
        if (GameServer.SendsLetters) view.Add(Fact(Signs.Mail, Words.Mail, mail, AccountPanelController.View.Mail));
        return view.And(Kit.Space(), when.If(static () => SocialLink.Offered != SocialId.None, Kit.Column(
            Kit.Text(social), SignInWindow.Services(when, AccountPanelController.OnClickLoginInGoogle, AccountPanelController.OnClickLoginInFacebook), Frames.Rule()).Gap(14)),
            leave.With(new LoginActivator { anim = slide })).Gap(14).Grow().Named("Overview").With(when);
    }

    /// <summary>What is known, with the way to change it.</summary>
    private static Node Fact(Sketch sign, Phrase name, Label value, AccountPanelController.View change) => Kit.Row(
        Parts.Sign(sign, 26, Theme.Soft), Kit.Column(Kit.Text(name, Theme.Small, Theme.Soft), Kit.Text(value)).Gap(3).Grow(),
        Buttons.Quiet(Words.Change, () => Account?.Switch(change), height: Buttons.RowHeight)).Gap(18).Pad(20, 0).High(82).Sunken(12).Named(name.Name);

    private static Node Change(Phrase title, Label reason, Phrase name, int longest, bool isMasked, Action done, Phrase doIt, out EntryLook field)
    {
        var entry = new TextEntry { MaxLength = longest, IsMasked = isMasked, Entered = done };
        return View(title, reason, Entries.Named(name, entry, out field), Kit.Space(), Buttons.Main(doIt, done), Back());
    }

    private static Node Other(Label reason, out EntryLook nick, out EntryLook password)
    {
        var secret = new TextEntry { MaxLength = TextRules.LongestPassword, IsMasked = true, Entered = SignIn };
        var dots = Parts.Waiting();
        var view = View(Words.OtherAccountTitle, reason,
            Entries.Named(Words.Name, new TextEntry { MaxLength = TextRules.LongestNick }, out nick), Entries.Named(Words.Password, secret, out password));
        if (GameServer.SendsLetters) view.Add(Buttons.Quiet(Words.ForgotPassword, static () => Account?.OnClickForgotPassword(), height: Buttons.RowHeight));
        return view.And(Kit.Space(), dots, Buttons.Main(Words.SignIn, SignIn), Back()).With(new WaitingController { waitingSprite = dots });

        static void SignIn() => Account?.OnClickChangeUser();
    }

    private static Node View(Phrase title, Label reason, params ReadOnlySpan<Node> parts) =>
        Kit.Column(Kit.Text(title, Theme.Title, weight: FontWeight.SemiBold), Kit.Text(reason.Wrapped())).And(parts).Gap(14).Grow().Named(title.Name);

    private static Label Reason(string text) => Frames.Text(text, color: Theme.Soft, side: -1);

    private static Node Back() => Buttons.Quiet(Words.Back, static () => Account?.SetLoginInfoMenu());
}
