namespace Fenwaith.Game;

/// <summary>A field that can say what is wrong with its text. The text stays as it was typed.</summary>
public interface IEntryField
{
    TextEntry Entry { get; }
    void Refuse(string reason);

    /// <summary>Nothing is wrong any more.</summary>
    void Accept();
}
