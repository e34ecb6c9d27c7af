using Fenwaith.Net;

namespace Fenwaith.Content;

/// <summary>
/// The page for moderators. It lists the messages of the public chat, and contains forms for banning players and forbidding words.
/// </summary>
internal static class ModerationScreen
{
    private const float FormWidth = 420;

    public static Node Build()
    {
        var resultLabel = Labels.CreateLabel("", Theme.SmallFontSize, alignment: Alignment.Start);
        var page = new BanManagerController
        {
            Slide = new(),
            Chat = Social.PublicChat,
            Rows = new()
            {
                CreateRow = ChatMessageRow.Build,
                FillRow = static (row, index) => row.Get<ChatMessageRow>()!.Show(row.GetAbove<BanManagerController>()!, index),
            },
            BanUserID = new() { MaxLength = TextRules.MaxNickLength },
            Reason = new() { MaxLength = 100 },
            WordEntry = new() { MaxLength = 30 },
            DisplayResult = ShowResult,
        };
        var rules = new VisibilityRules();
        var panel = Layout.CreateStretchedRow().Gap(40).Pad(24).With(Frames.CreateWindowBackground(), rules).Named("Moderation")
            .WithChildren(
                Layout.Column().Gap(14).Grow().WithChildren(
                    SocialElements.BuildHeading(UiText.PublicChat),
                    ScrollViews.BuildList(page.Rows),
                    rules.ShowIf(() => page.ActualBanItem != null,
                        Buttons.BuildPrimaryButton(UiText.BanInChat, page.OnClickBanInChat))),
                Layout.Column().Gap(14).Width(FormWidth).WithChildren(
                    SocialElements.BuildHeading(UiText.BanOnServer),
                    TextFields.BuildLabelledField(UiText.Name, TextFields.CreateOutline(page.BanUserID)),
                    TextFields.BuildLabelledField(UiText.Reason, TextFields.CreateOutline(page.Reason)),
                    Buttons.BuildSecondaryButton(UiText.Ban, page.BanUser),
                    Layout.Text(resultLabel),
                    Frames.BuildDivider(),
                    SocialElements.BuildHeading(UiText.ForbiddenWord),
                    TextFields.BuildField(page.WordEntry, UiText.ForEveryoneOnline),
                    Buttons.BuildSecondaryButton(UiText.Send, page.SendNewVulgarWord)));
        panel.Area.Stretch(Theme.ScreenMargin).OffsetHigh = new(-Theme.ScreenMargin, -Pages.ContentTop);
        return Pages.BuildFadingPage("Moderator", page, 0.92f, Pages.BuildHeader(UiText.Moderation, page.GoBack), panel);

        void ShowResult(Phrase? text, bool isSuccess)
        {
            resultLabel.Text = text ?? "";
            resultLabel.Color = isSuccess ? Theme.SuccessColor : Theme.DangerColor;
        }
    }

    [Resource("DynaUI/Windows/ReallyBanWindow")]
    internal static Node BuildBanConfirmation()
    {
        var title = Labels.CreateLabel("", Theme.HeadFontSize, weight: FontWeight.Bold);
        var text = Dialogs.BuildMessageText(UiText.BanInChatEffect);
        var window = new ReallyBanWindow { UserLogin = title, Reason = text.Get<Label>()! };
        var frame = Dialogs.BuildFrame(IconSet.Shield, Theme.DangerColor, title,
            text,
            Layout.Space(4),
            Dialogs.BuildAnswerButtons(
                Buttons.BuildAnswerButton(UiText.Cancel, ReallyBanWindow.CancelBan),
                Buttons.BuildPrimaryAnswerButton(UiText.Ban, window.BanThisUser)));
        return Dialogs.BuildModalWindow("ReallyBanWindow", window, frame).WithChildren(Dialogs.CloseOnEscape(ReallyBanWindow.CancelBan));
    }
}
