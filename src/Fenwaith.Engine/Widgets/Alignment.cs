namespace Fenwaith.Engine;

/// <summary>Where something lies if there is space left: the start is left or at the top, the end is right or at the bottom.</summary>
public enum Alignment { Start = -1, Centre, End }
