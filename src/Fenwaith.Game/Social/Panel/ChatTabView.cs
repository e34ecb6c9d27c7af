namespace Fenwaith.Game;

/// <summary>A tab of the chat panel.</summary>
/// <param name="Content">What the panel shows while the tab is selected.</param>
/// <param name="Button">Selects the tab.</param>
/// <param name="UnreadMarker">Shown on the button while the tab has unread messages.</param>
public sealed record ChatTabView(Node Content, Node Button, Node UnreadMarker);
