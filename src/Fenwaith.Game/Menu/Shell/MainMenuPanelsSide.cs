namespace Fenwaith.Game;

/// <summary>The panels at the four edges of the hangar screen. The values can be combined.</summary>
[Flags]
public enum MainMenuPanelsSide { None = 0, Left = 1, Right = 2, Top = 4, Bottom = 8 }
