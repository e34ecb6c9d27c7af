namespace Fenwaith.Content;

/// <summary>The page on which moderators read the public chat, ban players and forbid words.</summary>
internal static class ModerationScreen
{
    private const float FormWidth = 420;

    public static Node Build(PublicChat chat)
    {
        var resultLabel = Labels.CreateLabel("", Theme.SmallFontSize, alignment: Alignment.Start);
        var page = new ModerationPage
        {
            Chat = chat,
            Rows = new()
            {
                CreateRow = ChatMessageRow.Build,
                FillRow = static (row, index) => row.Get<ChatMessageRow>()!.Show(row.GetAbove<ModerationPage>()!, index),
            },
            NickEntry = new() { MaxLength = TextRules.MaxNickLength },
            Reason = new() { MaxLength = 100 },
            WordEntry = new() { MaxLength = 30 },
            DisplayResult = ShowResult,
        };
        var panel = Layout.CreateStretchedRow(BuildMessageList(page), BuildForms(page, resultLabel)).Gap(40).Pad(24)
            .With(Frames.CreateWindowBackground()).Named("Moderation");
        panel.Area.Stretch(Theme.ScreenMargin).OffsetHigh = new(-Theme.ScreenMargin, -Pages.ContentTop);
        return Pages.BuildFadingPage("Moderator", page, overlayOpacity: 0.92f, Pages.BuildHeader(UiText.Moderation, page.GoBack), panel);

        void ShowResult(Phrase? text, bool isSuccess)
        {
            resultLabel.Text = text ?? "";
            resultLabel.Color = isSuccess ? Theme.SuccessColor : Theme.DangerColor;
        }
    }

    private static Node BuildMessageList(ModerationPage page)
    {
        var rules = new VisibilityRules();
        var banButton = Buttons.BuildPrimaryButton(UiText.BanInChat, page.BanFromChats);
        return Layout.Column().Gap(14).Grow().With(rules).WithChildren(
            SocialElements.BuildHeading(UiText.PublicChat),
            ScrollViews.BuildList(page.Rows),
            rules.ShowIf(() => page.SelectedMessage != null, banButton));
    }

    /// <summary>The forms for banning a player from the game, and for forbidding a word in the chat.</summary>
    private static Node BuildForms(ModerationPage page, Label resultLabel) => Layout.Column().Gap(14).Width(FormWidth).WithChildren(
        SocialElements.BuildHeading(UiText.BanOnServer),
        TextFields.BuildLabelledField(UiText.Name, TextFields.CreateOutline(page.NickEntry)),
        TextFields.BuildLabelledField(UiText.Reason, TextFields.CreateOutline(page.Reason)),
        Buttons.BuildSecondaryButton(UiText.Ban, page.BanFromGame),
        Layout.Text(resultLabel),
        Frames.BuildDivider(),
        SocialElements.BuildHeading(UiText.ForbiddenWord),
        TextFields.BuildField(page.WordEntry, UiText.ForEveryoneOnline),
        Buttons.BuildSecondaryButton(UiText.Send, page.ForbidWord));
}
