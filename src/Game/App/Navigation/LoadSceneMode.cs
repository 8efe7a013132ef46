namespace Game.App.Navigation;

/// <summary>Whether a scene replaces the current one or is added to it.</summary>
public enum LoadSceneMode { Single, Additive }
