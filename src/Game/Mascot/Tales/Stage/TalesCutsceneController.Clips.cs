namespace Game;

/// <content>The operations that the clips of a scene can call.</content>
public sealed partial class TalesCutsceneController
{
    [Operation] public void SetDialogText(string text) => SetTalesText.SetTalesTextMessage.Broadcast(SetTalesText.TalesTextStyle.Dialog, text);

    [Operation] public void SetNarrationText(string text) => SetTalesText.SetTalesTextMessage.Broadcast(SetTalesText.TalesTextStyle.Narrative, text);

    [Operation] public void SetDialogSpeaker(string text) => SetTalesText.SetTalesSpeakerMessage.Broadcast(text);

    [Operation] public void TriggerDialogAnimation(int anim) => TriggerDialogAnimationByName(SetDialogAnimation.GetMessageForAnimation(anim));

    [Operation] public void TriggerNarrationAnimation(int anim) => TriggerNarrationAnimationByName(SetNarrationAnimation.GetMessageForAnimation(anim));

    [Operation] public void TriggerDialogAnimationByName(string trigger) => TalesUI.SetDialogAnimationMessage.Broadcast(trigger);

    [Operation] public void TriggerNarrationAnimationByName(string trigger) => TalesUI.SetNarrationAnimationMessage.Broadcast(trigger);

    [Operation] public void PlaySound(string sound) => AudioAssistant.Shot(sound);

    [Operation] public void PlayLoop(string sound) => AudioAssistant.main.ShotHandle(sound, volume: 1, loop: true);

    [Operation] public void PlayLoopStop(string sound) => AudioAssistant.main.StopLoopingSound(sound);

    [Operation] public void PlayLoopStopAll() => AudioAssistant.main.StopAllLoopingSounds();
}
