namespace Fenwaith.Content;

/// <summary>The full text of all licences, one row for each line.</summary>
public static class LicensesWindow
{
    private const float Width = 1000, Height = 700, LineHeight = 25;

    [Resource("DynaUI/Windows/WindowLicenses")]
    internal static Node Build()
    {
        var lines = Licenses.Read().Split('\n');
        var rows = new RowList
        {
            CreateRow = static () => new("Line") { Frames.Text("", Theme.Small, Theme.Soft, side: -1) },
            FillRow = (row, number) => row.Get<Label>()!.Text = lines[number],
            RowHeight = LineHeight,
            Gap = 0,
        };
        rows.Show(lines.Length);
        var frame = Dialogs.Plain(Width,
            Kit.Text(Words.Licenses, Theme.Head, weight: FontWeight.Bold),
            Scrolls.List(rows),
            Dialogs.CloseButton(WindowManager.HideWindowLicenses));
        return Dialogs.Modal("WindowLicenses", controller: null, frame.Gap(20).Pad(40, 34).Height(Height));
    }
}
