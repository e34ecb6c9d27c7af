namespace Fenwaith.Game;

/// <summary>The frame panels around the hangar, for pages that need the space of some of them.</summary>
[Flags]
public enum MainMenuPanelsSide { None = 0, Left = 1, Right = 2, Top = 4, Bottom = 8 }
