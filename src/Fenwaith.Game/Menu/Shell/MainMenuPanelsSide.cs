namespace Fenwaith.Game;

/// <summary>The frame panels, for whoever takes the place of some of them.</summary>
[Flags]
public enum MainMenuPanelsSide { None = 0, Left = 1, Right = 2, Top = 4, Bottom = 8 }
