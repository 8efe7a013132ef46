namespace Game.App.Navigation;

/// <summary>Whether a scene takes the place of the present one or comes beside it.</summary>
public enum LoadSceneMode { Single, Additive }
