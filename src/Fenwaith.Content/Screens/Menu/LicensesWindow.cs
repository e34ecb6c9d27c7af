namespace Fenwaith.Content;

/// <summary>The window with the full text of all licences. Each line of the text is a row of a list.</summary>
public static class LicensesWindow
{
    private const float WindowWidth = 1000, WindowHeight = 700, LineHeight = 25;

    [Resource("DynaUI/Windows/WindowLicenses")]
    internal static Node Build()
    {
        var lines = Licenses.ReadLicenses().Split('\n');
        var rows = new RowList
        {
            CreateRow = static () => new("Line") { Labels.CreateLabel("", Theme.SmallFontSize, Theme.MutedText, Alignment.Start) },
            FillRow = (row, index) => row.Get<Label>()!.Text = lines[index],
            RowHeight = LineHeight,
            Gap = 0,
        };
        rows.Show(lines.Length);
        var frame = Dialogs.BuildPlainFrame(WindowWidth,
            Layout.Text(UiText.Licenses, Theme.HeadFontSize, weight: FontWeight.Bold),
            ScrollViews.BuildList(rows),
            Dialogs.BuildCloseButton(GameWindow.Licenses.Hide));
        return Dialogs.BuildModalWindow("WindowLicenses", controller: null, frame.Gap(20).Pad(40, 34).Height(WindowHeight));
    }
}
