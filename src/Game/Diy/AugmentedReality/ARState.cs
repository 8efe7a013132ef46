namespace Game.Diy.AugmentedReality;

/// <summary>The state of augmented reality. Values after <see cref="CheckingAvailability"/> mean that it is supported.</summary>
public enum ARState { None, Unsupported, CheckingAvailability, NeedsInstall, Installing, Ready, Initializing, Tracking }
