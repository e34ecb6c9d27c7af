namespace Fenwaith.Content;

/// <summary>A side panel of the menu with its head: back, and what it is about. It slides in as a whole.</summary>
public static class SidePage
{
    /// <param name="name">As the table of side panels knows it, and the motion that brings it.</param>
    public static Node Build(string name, string motion, Phrase title, Action back, params ReadOnlySpan<Node> parts) =>
        new Node(name).Fill().And(Dialogs.Head(title, back), Dialogs.SidePanel(hasWallet: false, parts).Gap(10)).SlidesFrom(Slides.Right, out _, motion);
}
