namespace Quillmoor.Scene;

/// <summary>The screens that fill the bottom layer. One of them is open at a time.</summary>
public enum SceneKind
{
    /// <summary>Stands in while one screen gives way to the next.</summary>
    Placeholder,
    LobbyIntro,
    /// <summary>A table, live or in a replay.</summary>
    Table,
    Lobby,
}
